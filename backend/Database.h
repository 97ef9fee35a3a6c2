// The one SQLite file of the backend. Each concern makes its own tables in it.
//
//     database.Run("UPDATE players SET name = ? WHERE id = ?", name, id);
//     for (auto rows = database.Run("SELECT id FROM players WHERE rating > ?", 1000); rows.Next();) rows.Integer(0);
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;
struct sqlite3_value;

namespace Project::Backend {

class Database {
public:
    /// A statement's result rows, in memory: SQLite can't checkpoint its log while a statement is still running.
    class Rows {
    public:
        bool Next();
        int64_t Integer(int column) const;
        double Real(int column) const;
        std::string Text(int column) const;

    private:
        friend class Database;
        using Cell = std::unique_ptr<sqlite3_value, void (*)(sqlite3_value*)>;
        sqlite3_value* At(int column) const { return _rows[_next - 1][size_t(column)].get(); }

        std::vector<std::vector<Cell>> _rows;
        size_t _next = 0;
    };

    explicit Database(const std::filesystem::path& file);

    /// Runs one statement, binding the values to its ? placeholders. Failures throw std::runtime_error.
    template <class... Values>
    Rows Run(std::string_view statement, const Values&... values) {
        return Run(statement, {ToValue(values)...});
    }

    /// Runs the work in a transaction, which is rolled back if it throws.
    void Together(const std::function<void()>& work);

private:
    using Value = std::variant<int64_t, double, std::string_view>;
    template <class T>
    static Value ToValue(const T& value) {
        if constexpr (std::is_floating_point_v<T>)
            return double(value);
        else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            return int64_t(value);
        else
            return std::string_view(value);
    }
    Rows Run(std::string_view statement, std::initializer_list<Value> values);
    sqlite3_stmt* Prepare(std::string_view statement);

    void ReportFullDisk();

    using Prepared = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _connection;
    std::map<std::string, Prepared, std::less<>> _statements;  ///< by their text
    bool _isDiskFull = false;                                  ///< since the last write that failed
};

}  // namespace Project::Backend
