#pragma once

#include "resources/Table.h"
#include "resources/TextResource.h"

#include <map>

/// A text of a table whose `TranslatedBy` tells the translation that may change it. Without a wording it reads as it is
/// called: `DeleteAll` is "Delete All".
#define TEXT(name, ...)                                                                                                \
    ENTRY(name, ::Quenlow::TextResource, ::Quenlow::MakeNamedText(TranslatedBy, #name __VA_OPT__(, ) __VA_ARGS__))

namespace Quenlow {

/// The texts of a table by their keys, as translations name them.
using TextTable = std::map<QString, Ref<TextResource>>;

template <class Table>
TextTable TextsOf(const QString& tableName) {
    TextTable texts;
    EachEntry<Table>(tableName, [&](const QString& key, const Ref<Object>& entry) {
        if (const Ref<TextResource> text = entry.As<TextResource>())
            texts[key] = text;
    });
    return texts;
}

/// A text that reads as its name unless a wording is given.
Ref<TextResource> MakeNamedText(LanguageId language, const char* name, const char* wording = nullptr);

}
