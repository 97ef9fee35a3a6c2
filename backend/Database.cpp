/*
 * Runs SQL on one SQLite connection and hands back the results as copies in memory. Run takes a
 * prepared statement from the cache, binds the values, steps through to the end and resets the
 * statement for its next use. Together puts several runs into one transaction. SQLite's errors
 * become exceptions, and a full disk is also logged.
 */
#include "backend/Database.h"

#include "engine/core/Log.h"

#include <sqlite3.h>

#include <stdexcept>
#include <system_error>

namespace Project::Backend {

namespace {

void Check(sqlite3* connection, int result) {
    if (result == SQLITE_OK) return;
    std::string problem = std::string("SQLite: ") + sqlite3_errmsg(connection);
    if (result == SQLITE_IOERR || result == SQLITE_CANTOPEN) {
        problem += ": " + std::generic_category().message(sqlite3_system_errno(connection));
    }
    throw std::runtime_error(problem);
}

sqlite3* Open(const std::filesystem::path& file) {
    sqlite3* connection = nullptr;
    // SQLite usually gives a connection even when opening fails. It holds the message, so that is
    // copied before the connection is closed.
    if (sqlite3_open(file.c_str(), &connection) == SQLITE_OK) return connection;
    const std::string problem = sqlite3_errmsg(connection);
    sqlite3_close(connection);
    throw std::runtime_error(file.string() + ": " + problem);
}

}  // namespace

Database::Database(const std::filesystem::path& file) : _connection(Open(file), sqlite3_close) {
    using std::filesystem::perms;
    // Comes before WAL mode, because SQLite gives the log files beside the database the same
    // permissions.
    std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
    Run("PRAGMA journal_mode = WAL");
    // With WAL this syncs at checkpoints and not at each commit: a power cut can lose the last
    // commits, but doesn't corrupt the file.
    Run("PRAGMA synchronous = NORMAL");
}

/// Kept for the next time: to prepare one takes longer than most of them run.
sqlite3_stmt* Database::Prepare(std::string_view statement) {
    if (auto known = _statements.find(statement); known != _statements.end()) return known->second.get();
    sqlite3* connection = _connection.get();
    sqlite3_stmt* prepared = nullptr;
    // Only the first statement of a text is compiled; whatever follows it is ignored.
    Check(connection, sqlite3_prepare_v2(connection, statement.data(), int(statement.size()), &prepared, nullptr));
    _statements.emplace(statement, Prepared(prepared, sqlite3_finalize));
    return prepared;
}

Database::Rows Database::Run(std::string_view statement, std::initializer_list<Value> values) {
    sqlite3* connection = _connection.get();
    sqlite3_stmt* prepared = Prepare(statement);
    // Owns nothing: it resets the cached statement on every way out, exceptions included. A
    // statement that is still running would refuse new bindings.
    const Prepared use(prepared, [](sqlite3_stmt* used) {
        sqlite3_reset(used);
        return sqlite3_clear_bindings(used);
    });
    int place = 0;
    for (const Value& value : values) {
        ++place;
        if (auto* whole = std::get_if<int64_t>(&value)) {
            Check(connection, sqlite3_bind_int64(prepared, place, *whole));
        } else if (auto* real = std::get_if<double>(&value)) {
            Check(connection, sqlite3_bind_double(prepared, place, *real));
        } else {
            auto text = std::get<std::string_view>(value);
            // A null pointer would bind NULL instead of an empty text.
            Check(connection, sqlite3_bind_text64(prepared, place, text.data() ? text.data() : "", text.size(),
                                                  SQLITE_TRANSIENT, SQLITE_UTF8));
        }
    }
    Rows rows;
    int result;
    while ((result = sqlite3_step(prepared)) == SQLITE_ROW) {
        auto& row = rows._rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            // A column's value is valid only until the next step, so it is duplicated.
            row.emplace_back(sqlite3_value_dup(sqlite3_column_value(prepared, column)), sqlite3_value_free);
        }
    }
    if (result == SQLITE_FULL) ReportFullDisk();
    if (result != SQLITE_DONE) Check(connection, result);
    // Only a write outside a transaction shows that there is room, since one inside can still fail
    // at the commit.
    if (!sqlite3_stmt_readonly(prepared) && sqlite3_get_autocommit(connection)) _isDiskFull = false;
    return rows;
}

/// Once, until there is room again: the apps repeat what could not be stored.
void Database::ReportFullDisk() {
    if (std::exchange(_isDiskFull, true)) return;
    engine::Log::Error("{}: No space left on device. Players' devices keep what they earn until there is room",
                       sqlite3_db_filename(_connection.get(), "main"));
}

void Database::Together(const std::function<void()>& work) {
    // Nested work joins the outer transaction, and its exception rolls back the whole when it
    // reaches the outer call.
    if (!sqlite3_get_autocommit(_connection.get())) return work();  // already inside a transaction
    Run("BEGIN");  // takes the lock with the first write: another program that writes keeps no reader out
    try {
        work();
        Run("COMMIT");
    } catch (...) {
        // SQLite ends the transaction itself after some errors, such as a full disk. A ROLLBACK
        // would then fail and hide the first exception.
        if (!sqlite3_get_autocommit(_connection.get())) Run("ROLLBACK");
        throw;
    }
}

// Starts before the first row, so Next must have returned true before a column is read.
bool Database::Rows::Next() { return _next++ < _rows.size(); }
int64_t Database::Rows::Integer(int column) const { return sqlite3_value_int64(At(column)); }
double Database::Rows::Real(int column) const { return sqlite3_value_double(At(column)); }

std::string Database::Rows::Text(int column) const {
    auto* text = reinterpret_cast<const char*>(sqlite3_value_text(At(column)));
    return text ? std::string(text, size_t(sqlite3_value_bytes(At(column)))) : std::string();
}

}  // namespace Project::Backend
