#include "backend/Database.h"

#include "engine/core/Log.h"

#include <sqlite3.h>

#include <stdexcept>

namespace Project::Backend {

namespace {

void Check(sqlite3* connection, int result) {
    if (result != SQLITE_OK) throw std::runtime_error(std::string("SQLite: ") + sqlite3_errmsg(connection));
}

sqlite3* Open(const std::filesystem::path& file) {
    sqlite3* connection = nullptr;
    if (sqlite3_open(file.c_str(), &connection) == SQLITE_OK) return connection;
    const std::string problem = sqlite3_errmsg(connection);
    sqlite3_close(connection);
    throw std::runtime_error(file.string() + ": " + problem);
}

}  // namespace

Database::Database(const std::filesystem::path& file) : _connection(Open(file), sqlite3_close) {
    using std::filesystem::perms;
    std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
}

Database::Rows Database::Run(std::string_view statement, std::initializer_list<Value> values) {
    sqlite3* connection = _connection.get();
    sqlite3_stmt* prepared = nullptr;
    Check(connection, sqlite3_prepare_v2(connection, statement.data(), int(statement.size()), &prepared, nullptr));
    Rows rows;
    rows._statement = {prepared, sqlite3_finalize};
    int place = 0;
    for (const Value& value : values) {
        ++place;
        if (auto* whole = std::get_if<int64_t>(&value)) {
            Check(connection, sqlite3_bind_int64(prepared, place, *whole));
        } else if (auto* real = std::get_if<double>(&value)) {
            Check(connection, sqlite3_bind_double(prepared, place, *real));
        } else {
            auto text = std::get<std::string_view>(value);
            Check(connection, sqlite3_bind_text64(prepared, place, text.data() ? text.data() : "", text.size(),
                                                  SQLITE_TRANSIENT, SQLITE_UTF8));
        }
    }
    try {
        rows.Step();
    } catch (...) {
        if (sqlite3_errcode(connection) == SQLITE_FULL) ReportFullDisk();
        throw;
    }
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
    if (!sqlite3_get_autocommit(_connection.get())) return work();  // already inside a transaction
    Run("BEGIN IMMEDIATE");
    try {
        work();
        Run("COMMIT");
    } catch (...) {
        if (!sqlite3_get_autocommit(_connection.get())) Run("ROLLBACK");
        throw;
    }
}

void Database::Rows::Step() {
    const int result = sqlite3_step(_statement.get());
    if (result != SQLITE_ROW && result != SQLITE_DONE) {
        throw std::runtime_error(std::string("SQLite: ") + sqlite3_errmsg(sqlite3_db_handle(_statement.get())));
    }
    _hasRow = result == SQLITE_ROW;
}

bool Database::Rows::Next() {
    if (!_isFirst && _hasRow) Step();
    _isFirst = false;
    return _hasRow;
}

int64_t Database::Rows::Integer(int column) const { return sqlite3_column_int64(_statement.get(), column); }
double Database::Rows::Real(int column) const { return sqlite3_column_double(_statement.get(), column); }

std::string Database::Rows::Text(int column) const {
    auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement.get(), column));
    return text ? std::string(text, size_t(sqlite3_column_bytes(_statement.get(), column))) : std::string();
}

}  // namespace Project::Backend
