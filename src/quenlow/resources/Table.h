#pragma once

#include "core/Ref.h"

#include <QString>

#include <utility>

/// Tables of what the program shows and says are classes whose entries are static functions, one to a line:
///
///     class Embedded : public ResourceFile {
///     public:
///         static Ref<ResourceFile> Instance();
///         static constexpr auto Folder = "";
///         RESOURCE(IconHelp, SpriteResource, "iconHelp.png");
///         TABLE(Fonts) {
///             RESOURCE(Emoji, FontResource, "emoji.fontsettings", "ITC Emoji", false);
///         };
///     };
///
/// The ending of a name says what kind of thing it is, not how it is packaged: "iconHelp.png" may be an SVG picture and
/// "penny.mp3" a FLAC recording. An entry is made when it is first asked for, and it is always the same object:
/// `Embedded::Fonts::Emoji()`.
/// `EachEntry<Embedded>` goes through the table and the tables inside it.

/// An entry that is made by any expression.
#define ENTRY(name, Kind, made)                                                                                        \
    static ::Quenlow::Ref<Kind> name() {                                                                               \
        static const ::Quenlow::Ref<Kind> entry = made;                                                                \
        return entry;                                                                                                  \
    }                                                                                                                  \
    static ::Quenlow::TableEntry At(::Quenlow::TableLine<__LINE__>) {                                                  \
        return {#name, name()};                                                                                        \
    }

/// A descriptor in the `Folder` of the resource file `Instance()`; further arguments go to its `Init`.
#define RESOURCE(name, Kind, ...) ENTRY(name, Kind, ::Quenlow::Make<Kind>(Instance(), Folder, __VA_ARGS__))

/// A table inside a table; its body follows.
#define TABLE(name)                                                                                                    \
    struct name;                                                                                                       \
    static ::Quenlow::InnerTable<name> At(::Quenlow::TableLine<__LINE__>) {                                            \
        return {#name};                                                                                                \
    }                                                                                                                  \
    struct name

namespace Quenlow {

/// Entries are told apart by the line on which they stand.
template <int line>
struct TableLine {
    static constexpr int Last = 1000;
    static_assert(line < Last, "the table's file is too long");
};

struct TableEntry {
    const char* name;
    Ref<Object> object;
};

template <class Table>
struct InnerTable {
    const char* name;
};

template <class Table, class Visit>
void EachEntry(const QString& tableName, const Visit& visit);

template <class Visit>
void VisitEntry(const QString& tableName, const TableEntry& entry, const Visit& visit) {
    visit(tableName + '.' + entry.name, entry.object);
}

template <class Table, class Visit>
void VisitEntry(const QString& tableName, InnerTable<Table> table, const Visit& visit) {
    EachEntry<Table>(tableName + '+' + table.name, visit);
}

/// Calls `visit` for every entry in order, with its key ("SystemLanguage+User.Ok") and its object.
template <class Table, class Visit>
void EachEntry(const QString& tableName, const Visit& visit) {
    const auto visitLine = [&]<int line>(TableLine<line> at) {
        if constexpr (requires { Table::At(at); })
            VisitEntry(tableName, Table::At(at), visit);
    };
    // In blocks, since compilers unfold only so many lines at once.
    constexpr int Block = 200;
    const auto visitBlock = [&]<int first, int... lines>(TableLine<first>, std::integer_sequence<int, lines...>) {
        (visitLine(TableLine<first + lines>()), ...);
    };
    [&]<int... blocks>(std::integer_sequence<int, blocks...>) {
        (visitBlock(TableLine<blocks * Block>(), std::make_integer_sequence<int, Block>()), ...);
    }
    (std::make_integer_sequence<int, TableLine<0>::Last / Block>());
}

}
