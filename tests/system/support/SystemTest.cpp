/*
 * Gives each test a folder and runs the programs in it, with one data folder and one log for each
 * name. StartBackend comes first where servers or clients need it: it stores the URL that Command
 * then passes to each program started later. Configure and remoteConfig work through files, so
 * they must be set before the program that reads them starts. Programs and clients live in lists,
 * so the references handed out stay valid as more are started.
 */
#include "tests/system/support/SystemTest.h"

#include "content/DataFiles.h"
#include "engine/storage/Files.h"
#include "tests/support/OwnNetwork.h"

#include <cstdlib>
#include <fstream>
#include <iostream>
#include <mutex>

namespace engine::test {

namespace {

std::filesystem::path MakeFolder() {
    // mkdtemp replaces the six X in place, so the string holds the real name afterwards.
    std::string path = testing::TempDir() + "halvex-system-XXXXXX";
    if (!mkdtemp(path.data())) throw std::runtime_error("No folder " + path);
    return path;
}

void PrintEnd(const std::filesystem::path& log) {
    constexpr size_t most = 8000;
    const std::string text = ReadFile(log).value_or("");
    // A log of 10000 bytes is shown from byte 2000. A shorter one gives 0 and is shown whole.
    const std::string_view end = std::string_view(text).substr(text.size() - std::min(text.size(), most));
    std::cout << "---- " << log.string() << "\n" << end << "\n";
}

}  // namespace

SystemTest::SystemTest() : folder(MakeFolder()) {
    static std::once_flag once;  // threads started earlier would stay in the old network namespace
    std::call_once(once, EnterOwnNetwork);
    create_directory(folder / "config");
}

void SystemTest::TearDown() {
    // Each destructor kills its program and waits for it, so nothing writes to the folder any more
    // when it is removed or its logs are printed.
    _clients.clear();
    _programs.clear();
    if (!HasFailure()) {
        std::filesystem::remove_all(folder);
        return;
    }
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() == ".log") PrintEnd(file);
    }
}

Process& SystemTest::Start(const std::string& name, const std::string& program, std::vector<std::string> arguments) {
    return _programs.emplace_back(Command(name, program, std::move(arguments)), folder / (name + ".log"));
}

Process& SystemTest::StartBackend() {
    // The first start asks for port 0, which lets the system choose a free one. A later start
    // takes the port from the old URL, such as "4100" from one that ends in ":4100", so programs
    // that were given this URL find the backend again.
    const std::string port = backendUrl.empty() ? "0" : backendUrl.substr(backendUrl.rfind(':') + 1);
    // Cleared before Start, or Command would tell the backend to use itself as its backend.
    backendUrl.clear();
    Process& backend = Start("backend", "halvex-backend", {"--port", port, "--config", folder / "config"});
    backendUrl = backend.WaitForLog(R"(listening on (http://\S+))");
    return backend;
}

Process& SystemTest::StartServer(const std::string& name, std::vector<std::string> arguments) {
    // The keys lie in the backend's data folder, so the backend has to be started under its usual
    // name before the server.
    arguments.insert(arguments.end(), {"--keys", folder / "backend/keys.json"});
    Process& server = Start(name, "halvex-server", std::move(arguments));
    server.WaitForLog("registered with the node");
    return server;
}

void SystemTest::Configure(const std::string& document, const Json& changes) {
    const auto path = folder / "config" / document;
    // A document that was changed before is taken from the folder, so several calls add up.
    // Otherwise the one from the data files is the start.
    Json json = ParseJson(ReadFile(path).value_or(DataFiles::In("config")[document]));
    // A merge patch goes into nested objects and leaves their other members alone, but replaces
    // arrays whole, and null removes a member.
    json.merge_patch(changes);
    WriteFile(path, ToText(json));
}

std::vector<std::string> SystemTest::ErrorLines() const {
    std::vector<std::string> errors;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".log") continue;
        std::ifstream log(file.path());
        for (std::string line; std::getline(log, line);) {
            if (line.starts_with("error: ")) {
                // For example "server error: no map" for a line in server.log.
                errors.push_back(file.path().stem().string() + " " + line);
            }
        }
    }
    return errors;
}

std::vector<Json> SystemTest::ServerEvents(const std::string& event) const {
    std::vector<Json> events;
    // Only a server with the default name "server" writes here. Without the file the result is
    // empty.
    std::ifstream log(folder / "server/Logs/gameserver.jsonl");
    for (std::string line; std::getline(log, line);) {
        if (!IsJson(line)) continue;  // the last one may still be written
        if (Json json = ParseJson(line); json["event"] == event) events.push_back(std::move(json));
    }
    return events;
}

Client& SystemTest::StartClient(const std::string& name, std::vector<std::string> arguments) {
    create_directories(folder / name);
    // Written at each start, so a change to remoteConfig counts for clients that are started after
    // it.
    WriteFile(folder / name / "remote_config.json", ToText(remoteConfig));
    if (!clientsHaveWindows) arguments.emplace_back("--headless");
    return _clients.emplace_back(Command(name, clientProgram, std::move(arguments)), folder / (name + ".log"),
                                 std::vector<std::string>{"HALVEX_BRIDGE=1"});
}

std::vector<std::string> SystemTest::Command(const std::string& name, const std::string& program,
                                             std::vector<std::string> arguments) const {
    // The programs are built one folder above the tests.
    const auto tests = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    // The test's own path is read from the system, so the working directory doesn't matter: a test
    // in build/tests starts build/halvex-server.
    std::vector<std::string> command{tests.parent_path() / program, "--data", folder / name};
    if (!backendUrl.empty()) command.insert(command.end(), {"--backend", backendUrl});
    command.insert(command.end(), std::make_move_iterator(arguments.begin()), std::make_move_iterator(arguments.end()));
    return command;
}

}  // namespace engine::test
