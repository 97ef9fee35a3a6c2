/*
 * Drives the save storage against a fake server and a journal in memory, on a clock that moves
 * with the frames. A save gets the number after the last known one, goes into the journal at once
 * and is sent in the background. A confirmation clears the journal, a lost connection leaves the
 * save held for the retrier, and a refusal can stop saving altogether. Saving needs a successful
 * LoadAsync and then Open. Later tests start a second client on a copy of the journal to see what
 * a restart brings back, and the last one mixes all this at random.
 */
#include "game/profile/saving/DatabaseSaveStorage.h"

#include "engine/math/Random.h"
#include "tests/game/profile/saving/SaveServer.h"

using namespace testing;
using engine::test::Frames;
using engine::test::LogRecorder;
using enum StorageOutcome;
using Received = std::vector<std::pair<int32_t, std::string>>;

namespace {

/// The client's side: a storage with its retrier, ticked once per frame.
struct Client {
    // The account is captured by reference, so a test can switch accounts under a storage that is
    // already running. The string has to outlive the client.
    Client(std::shared_ptr<SaveServer> server, std::shared_ptr<MemoryJournal> journal, std::string& account)
        : storage(
              std::make_shared<DatabaseSaveStorage>(server, [&account] { return account; }, journal, nullptr, "1.8")) {}

    // Declared before the retrier, which is built from it.
    std::shared_ptr<DatabaseSaveStorage> storage;
    HeldSaveRetrier retrier{storage, 30, &engine::Time::Real};
};

struct DatabaseSaveStorageTest : Test {
    DatabaseSaveStorageTest() {
        // The server already has save 41, so the first new one is 42.
        server->saveId = 41;
        server->document = "stored";
    }

    // Opens the storage as well, since Save answers NotLoaded until then. It also gives a stopped
    // storage a fresh start, which the loops below rely on.
    SaveStorageLoadResult Load() {
        auto load = storage.LoadAsync({});
        frames.RunUntil([&] { return load.IsDone(); });
        auto result = load.Result();
        if (result.IsOk()) storage.Open();
        return result;
    }

    // Runs frames until the clock has moved on by this much. With hasRetrier off, held saves are
    // not sent again by the retrier.
    void Pass(double seconds) {
        for (double end = frames.clock->Real() + seconds; frames.clock->Real() < end; frames.Run(1)) {
            if (hasRetrier) client.retrier.Tick();
        }
    }

    Frames frames;
    std::string account = "7";
    std::shared_ptr<SaveServer> server = std::make_shared<SaveServer>();
    std::shared_ptr<MemoryJournal> journal = std::make_shared<MemoryJournal>();
    Client client{server, journal, account};
    DatabaseSaveStorage& storage = *client.storage;
    bool hasRetrier = true;
};

TEST_F(DatabaseSaveStorageTest, SendsSavesUnderNewNumbersUntilTheServerHasTheNewest) {
    EXPECT_EQ(storage.Save("a"), SaveSubmitOutcome::NotLoaded);
    auto loaded = Load();
    EXPECT_EQ(loaded.documentJson, "stored");
    EXPECT_EQ(storage.Save(" "), SaveSubmitOutcome::InvalidSnapshot);
    EXPECT_EQ(storage.Save("a"), SaveSubmitOutcome::Accepted);
    // The entry is there before a frame has run, so an app killed right after Save has lost
    // nothing.
    EXPECT_EQ(journal->entry->saveId, 42);
    Pass(1);
    EXPECT_EQ(server->received, (Received{{42, "a"}}));
    EXPECT_FALSE(storage.HasUnsavedData());
    EXPECT_EQ(journal->entry, std::nullopt);
}

TEST_F(DatabaseSaveStorageTest, OfManySavesAtOnceSendsTheFirstAndTheNewest) {
    Load();
    for (const char* text : {"a", "b", "c"}) storage.Save(text);
    // The three saves took the numbers 42 to 44, and the journal keeps just the newest.
    EXPECT_EQ(journal->entry->saveId, 44);
    EXPECT_EQ(journal->entry->bytes, 1);
    EXPECT_EQ(journal->entry->appVersion, "1.8");

    hasRetrier = false;
    Pass(1);
    // After the first save the worker does not go on to the newest by itself; that one is held
    // until the retrier ticks.
    EXPECT_TRUE(storage.HasHeldSnapshot());
    EXPECT_EQ(journal->entry->saveId, 44);
    hasRetrier = true;
    Pass(1);
    EXPECT_EQ(server->document, "c");
    // "b" was overtaken before its turn and may not be sent at all.
    EXPECT_THAT(server->received, Each(Field(&Received::value_type::second, AnyOf("a", "c"))));
    EXPECT_EQ(journal->entry, std::nullopt);
}

TEST_F(DatabaseSaveStorageTest, HurriesForANewerSaveOnlyOnceWhileTheServerIsOutOfReach) {
    Load();
    server->isReachable = false;
    storage.Save("a");
    storage.Save("b");
    Pass(10);
    // The newer "b" earns one early attempt. Without that limit each tick would try again during
    // these ten seconds.
    EXPECT_EQ(client.retrier.Attempts(), 1);
    server->isReachable = true;
    // This is just longer than the 30 that the retrier was given.
    Pass(31);
    EXPECT_EQ(server->document, "b");
}

TEST_F(DatabaseSaveStorageTest, QuickSavesDoNotPutEachOtherOff) {
    Load();
    // An answer takes a second, while saves come every 0.3 seconds for 15 seconds. If each save
    // put off the one before, hardly any would arrive.
    server->seconds = 1;
    for (int i = 0; i < 50; ++i) {
        storage.Save(std::to_string(i));
        Pass(0.3);
    }
    EXPECT_GT(server->received.size(), 5u);
    EXPECT_GT(std::stoi(server->document), 40);
}

TEST_F(DatabaseSaveStorageTest, ContinuesBehindTheServersNumber) {
    Load();
    server->saveId = 100;  // another device has played
    storage.Save("a");
    Pass(1);
    // Number 42 is behind the server's 100, so the same text is sent again as 101.
    EXPECT_EQ(server->received, (Received{{42, "a"}, {101, "a"}}));

    server->answers = {{StaleSave, 0, 50}};  // impossible: 101 was confirmed
    storage.Save("b");
    Pass(1);
    // "b" went out as 102 first. The answer with 50 must not pull the count back, so the next try
    // is 103.
    EXPECT_EQ(server->received.back(), (std::pair<int32_t, std::string>(103, "b")));
}

TEST_F(DatabaseSaveStorageTest, RunsOutOfNumbersWithoutStartingOver) {
    server->saveId = std::numeric_limits<int32_t>::max();
    Load();
    // There is no number after the largest one, so the save is refused instead of starting again
    // from below.
    EXPECT_EQ(storage.Save("a"), SaveSubmitOutcome::SavingStopped);
    server->saveId = 5;
    Load();
    // The save goes out as 6, and only the answer shows that the server has reached the end. No
    // higher number is left to try, so saving stops.
    server->saveId = std::numeric_limits<int32_t>::max();
    storage.Save("a");
    Pass(1);
    EXPECT_EQ(storage.LastOutcome(), StaleSave);
    EXPECT_TRUE(storage.IsStopped());
}

TEST_F(DatabaseSaveStorageTest, EachAnswerHoldsOrStopsSaving) {
    struct Case {
        StorageOutcome answer;
        bool stops, reopens;
    };
    // There are three groups. TransportError and MalformedResponse leave the save held for another
    // try. SchemaTooOld, ValidationError, PayloadTooLarge and UserNotFound stop saving until
    // ReopenAfterRefusal. The rest stop it for good, until the next load.
    for (auto [answer, stops, reopens] :
         {Case{StaleSave, true, false}, Case{SchemaTooNew, true, false}, Case{SchemaTooOld, true, true},
          Case{ValidationError, true, true}, Case{PayloadTooLarge, true, true}, Case{UserNotFound, true, true},
          Case{TransportError, false, false}, Case{MalformedResponse, false, false}, Case{SessionReplaced, true, false},
          Case{UpdateRequired, true, false}, Case{SessionInvalid, true, false}}) {
        SCOPED_TRACE(engine::EnumName(answer));
        Load();
        std::vector<StorageOutcome> stopped;
        std::vector<int32_t> held;
        auto onStopped = storage.SavingStopped.Subscribe([&](auto outcome) { stopped.push_back(outcome); });
        auto onHeld = storage.SnapshotHeld.Subscribe([&](int32_t saveId) { held.push_back(saveId); });
        // Taken before the save, because the server's number moves on when it accepts one.
        int32_t saveId = server->saveId + 1;
        server->answers = {{answer}};
        storage.Save("a");
        Pass(1);
        EXPECT_EQ(storage.LastOutcome(), answer);
        EXPECT_EQ(storage.IsStopped(), stops);
        EXPECT_EQ(storage.HasHeldSnapshot(), !stops);
        // A vector of as many copies as the flag is worth: one event when it is true, none when it
        // is false.
        EXPECT_THAT(stopped, ElementsAreArray(std::vector(stops, answer)));
        EXPECT_THAT(held, ElementsAreArray(std::vector(!stops, saveId)));
        EXPECT_EQ(journal->entry.has_value(), answer != SessionReplaced);

        // This is also false when saving had not stopped, as there is nothing to reopen. Saving
        // goes on in that case all the same.
        EXPECT_EQ(storage.ReopenAfterRefusal(), reopens);
        bool isOpen = !stops || reopens;
        EXPECT_EQ(storage.Save("b"), isOpen ? SaveSubmitOutcome::Accepted : SaveSubmitOutcome::SavingStopped);
        Pass(1);
        EXPECT_EQ(server->document == "b", isOpen);
        // Otherwise the "b" of this round could pass for that of the next.
        server->document = "";
    }
}

TEST_F(DatabaseSaveStorageTest, SendsAgainAfterANewLoginButNotForEver) {
    Load();
    server->answers = {{SessionChanged}, {SessionChanged}, {SessionChanged}};
    storage.Save("a");
    Pass(1);
    // All three tries carry the number 42, since it is the same save. After the third it is held,
    // so a session that keeps changing cannot cause an endless loop.
    EXPECT_EQ(server->received, (Received{{42, "a"}, {42, "a"}, {42, "a"}}));
    EXPECT_TRUE(storage.HasHeldSnapshot());
    // Resuming the app gives the held save another chance.
    client.retrier.OnResumed();
    Pass(1);
    EXPECT_EQ(server->document, "a");
}

TEST_F(DatabaseSaveStorageTest, NeverSavesOneAccountsProfileToAnother) {
    account = "";
    EXPECT_EQ(Load().outcome, UserNotFound);
    account = "7";
    server->document = "";  // both are new players
    Load();
    account = "8";
    // The loaded profile belongs to "7", so nothing may be sent once "8" is signed in.
    storage.Save("a");
    EXPECT_EQ(storage.LastOutcome(), UserNotFound);
    EXPECT_TRUE(server->received.empty());
    // The new account is not offered what the other one failed to send.
    EXPECT_EQ(Load().unsentJson, "");
}

TEST_F(DatabaseSaveStorageTest, ForgetsWhatANewLoginOvertakes) {
    LogRecorder log;
    Load();
    // Slow enough that "old" is still on its way when the storage is closed.
    server->seconds = 5;
    storage.Save("old");
    Pass(1);
    storage.CloseUntilLoaded();
    EXPECT_EQ(storage.Save("a"), SaveSubmitOutcome::NotLoaded);
    Load();
    // The abandoned save is still in the journal, and this load reports it.
    EXPECT_EQ(storage.LastJournalFinding()->entry.saveId, 42);
    server->seconds = 0.1;
    storage.Save("new");  // while the worker still waits for an abandoned request
    Pass(1);
    EXPECT_EQ(server->document, "new");
    EXPECT_FALSE(storage.HasUnsavedData());
    EXPECT_FALSE(log.Contains("Save worker failed"));
}

TEST_F(DatabaseSaveStorageTest, StopsFromOutsideAndStaysStopped) {
    Load();
    int stops = 0;
    // Stopping again inside the event changes the outcome but must not raise the event once more,
    // or the handler would call itself without end.
    auto onStopped = storage.SavingStopped.Subscribe([&](auto) {
        ++stops;
        storage.Stop(SessionReplaced);
    });
    storage.Save("a");
    storage.Stop(SessionInvalid);
    Pass(1);
    EXPECT_EQ(stops, 1);
    EXPECT_EQ(storage.LastOutcome(), SessionReplaced);
    // The entry is gone, but the unsent text is kept apart from it, so the load below still brings
    // back "a".
    EXPECT_EQ(journal->entry, std::nullopt);
    EXPECT_EQ(storage.Save("b"), SaveSubmitOutcome::SavingStopped);
    EXPECT_EQ(Load().unsentJson, "a");
}

TEST_F(DatabaseSaveStorageTest, FlushWaitsUntilTheNewestIsThereOrHeld) {
    Load();
    storage.Save("a");
    storage.Save("b");
    hasRetrier = false;
    // Without the retrier "b" would stay held, so the flush itself has to send it after "a".
    auto flush = storage.FlushAsync({});
    Pass(1);
    EXPECT_TRUE(flush.Result().isDelivered);
    EXPECT_EQ(server->document, "b");

    server->isReachable = false;
    storage.Save("c");
    flush = storage.FlushAsync({});
    EXPECT_FALSE(flush.IsDone());
    Pass(1);
    // The flush ends when the save is held. It does not wait for the network to return, and it
    // tells why nothing was delivered.
    EXPECT_FALSE(flush.Result().isDelivered);
    EXPECT_EQ(flush.Result().lastOutcome, TransportError);
}

TEST_F(DatabaseSaveStorageTest, AHandlerMayFailOrSaveAgain) {
    Load();
    LogRecorder log;
    auto onConfirmed = storage.SaveConfirmed.Subscribe([](int32_t) { throw std::runtime_error("broken listener"); });
    // The first answer fails, so "a" is held, and the handler replaces it with a newer save from
    // within the event. That one arrives, and the listener that throws on its confirmation is only
    // logged.
    auto onHeld = storage.SnapshotHeld.Subscribe([&](int32_t) { storage.Save("from the handler"); });
    server->answers = {{TransportError}};
    storage.Save("a");
    Pass(1);
    EXPECT_EQ(server->document, "from the handler");
    EXPECT_TRUE(log.Contains("broken listener"));
}

/// What the next start does with a save that never arrived.
TEST_F(DatabaseSaveStorageTest, AnUnsentSaveOutlivesTheAppUnlessTheServerHasANewerOne) {
    struct Case {
        const char* name;
        std::function<void()> meanwhile;  ///< after the app has been killed
        std::string unsent;
    };
    // The cases change the server's document but not its number, so the text has to decide. "a" is
    // known as the save before "b", which is then still newer, while an unknown text means that
    // somebody else has played.
    for (const Case& test : {
             Case{"nothing else happened", [] {}, "b"},
             Case{"it had arrived, only the answer was lost", [&] { server->document = "b"; }, ""},
             Case{"the one before had arrived", [&] { server->document = "a"; }, "b"},
             Case{"another device has played, and used the same number", [&] { server->document = "other"; }, ""},
             Case{"another account signs in", [&] { account = "8"; }, ""},
             Case{"and then the first again", [&] { account = "7"; }, "b"},
         }) {
        SCOPED_TRACE(test.name);
        server->document = "stored";
        server->isReachable = true;
        Client killed(server, journal, account);
        // Skipped in the last case: the account is still "8" there, and the journal handed on
        // already holds the "b" of "7".
        if (account == "7" && journal->unsent.empty()) {
            killed.storage->LoadAsync({}).Result();
            killed.storage->Open();
            // Cut off only after loading, so that both saves are accepted but neither arrives.
            server->isReachable = false;
            for (const char* text : {"a", "b"}) {
                killed.storage->Save(text);
                Pass(1);
            }
            server->isReachable = true;
        }
        test.meanwhile();
        auto nextRun = std::make_shared<MemoryJournal>(*journal);  // which the killed one can't touch
        EXPECT_EQ(Client(server, nextRun, account).storage->LoadAsync({}).Result().unsentJson, test.unsent);
        // Only the case that ends with "8" hands its journal on, so that the last one can find
        // what "7" had left. The others start with an empty one.
        journal = account == "7" ? std::make_shared<MemoryJournal>() : nextRun;
    }
}

TEST_F(DatabaseSaveStorageTest, WhatTheServerRefusesIsNotSentAtEachStart) {
    // The first two answers reject the text itself, and sending it again would end the same way,
    // so it is forgotten. The other three are about the session or the app, so the save waits for
    // a later start.
    for (auto [answer, isKept] : {std::pair{ValidationError, false},
                                  {PayloadTooLarge, false},
                                  {SessionReplaced, true},
                                  {UpdateRequired, true},
                                  {SessionInvalid, true}}) {
        SCOPED_TRACE(engine::EnumName(answer));
        Load();
        server->answers = {{answer}};
        storage.Save("a");
        Pass(1);
        EXPECT_EQ(Load().unsentJson, isKept ? "a" : "");
    }
}

TEST_F(DatabaseSaveStorageTest, WorksOnWhenTheJournalDoesNot) {
    // Each call throws, reading as well as writing. Loading and two saves in a row must work
    // nevertheless, so no failure of the journal may end the worker.
    struct BrokenJournal : ISaveJournal {
        std::optional<SaveJournalEntry> TryRead() override { throw std::runtime_error("disk"); }
        std::optional<UnsentSave> TryReadUnsent(const std::string&, const std::string&) override {
            throw std::runtime_error("disk");
        }
        void Write(const SaveJournalEntry&, const UnsentSave&) override { throw std::runtime_error("disk"); }
        void DropEntry() override { throw std::runtime_error("disk"); }
        void DropUnsent(const std::string&, const std::string&) override { throw std::runtime_error("disk"); }
        void Clear(const std::string&, const std::string&) override { throw std::runtime_error("disk"); }
    };
    auto other = std::make_shared<DatabaseSaveStorage>(server, [] { return "7"; }, std::make_shared<BrokenJournal>());
    EXPECT_TRUE(other->LoadAsync({}).Result().IsOk());
    other->Open();
    for (const char* text : {"a", "b"}) {
        other->Save(text);
        Pass(1);
        EXPECT_EQ(server->document, text);
    }
}

/// Saves at random moments, over a network that comes and goes, in an app that is killed again and again.
TEST(SaveStorm, LosesNothing) {
    Frames frames;
    std::string account = "7";
    auto server = std::make_shared<SaveServer>();
    auto journal = std::make_shared<MemoryJournal>();
    engine::Random random(20);
    int texts = 0, unsent = 0;
    std::string newest;
    for (int start = 0; start < 60; ++start) {
        // Leftovers of a killed run must not affect the next, so each run continues with copies.
        server = std::make_shared<SaveServer>(*server);
        journal = std::make_shared<MemoryJournal>(*journal);
        server->isReachable = true;
        Client client(server, journal, account);
        // Noted before the load, like the document below, to compare its result with what the
        // killed run left behind.
        auto expected = journal->entry;
        std::string before = server->document;
        auto loaded = client.storage->LoadAsync({}).Result();
        ASSERT_EQ(loaded.documentJson, before);
        auto& finding = client.storage->LastJournalFinding();
        ASSERT_EQ(finding.has_value(), expected.has_value());
        client.storage->Open();
        // What was left unsent goes in again as a new save with a new number.
        if (!loaded.unsentJson.empty()) client.storage->Save(loaded.unsentJson);
        unsent += !loaded.unsentJson.empty();
        // The point of the test: at whatever moment the last run was killed, the load brings back
        // the newest save, from the journal if something is unsent and from the server if not.
        ASSERT_EQ(loaded.unsentJson.empty() ? before : loaded.unsentJson, newest);

        std::string confirmed = before;
        // Keeps what the server held at the last confirmation, so that a save confirmed too early
        // would show at the end.
        auto onConfirmed = client.storage->SaveConfirmed.Subscribe([&](int32_t) { confirmed = server->document; });
        for (int frame = random.Range(1, 600); frame > 0; --frame) {
            if (random.Unit() < 0.05) {
                newest = std::to_string(++texts);
                ASSERT_EQ(client.storage->Save(newest), SaveSubmitOutcome::Accepted);
            }
            if (random.Unit() < 0.02) server->isReachable = !server->isReachable;
            // A save can then arrive without the client hearing of it, and the next start has to
            // recognise it as its own.
            if (random.Unit() < 0.01) server->losesAnswers = !server->losesAnswers;
            if (random.Unit() < 0.05) server->seconds = random.Unit() * 0.5;
            client.retrier.Tick();
            frames.Run(1);
            // Holds after each frame, so the run may be killed at any of them: either the journal
            // has an entry or the server has the newest text.
            ASSERT_TRUE(journal->entry || newest == server->document);
        }
        // Two of three runs end here with whatever was under way; 20 of the 60 go on to deliver
        // everything.
        if (start % 3 > 0) continue;  // killed here
        server->isReachable = true;
        server->losesAnswers = false;
        // With the network back, the retrier alone has to bring the last save home.
        ASSERT_TRUE(frames.RunUntil([&] {
            client.retrier.Tick();
            return !client.storage->HasUnsavedData();
        }));
        ASSERT_EQ(server->document, newest);
        ASSERT_EQ(confirmed, newest);
        ASSERT_FALSE(journal->entry);
    }
    // Makes sure that the kills really hit unsent saves; without them the checks above would prove
    // little.
    EXPECT_GT(unsent, 5);
}

}  // namespace
