/*
 * Matches the elements of a translation document with the texts of a table. LoadTable first
 * flattens the document into keys, then Translate sets the texts whose key and language class both
 * fit. The table itself is built once, on the first call of Texts.
 */
#include "resources/SystemLanguage.h"

#include "files/XmlUtils.h"

namespace Quenlow {

namespace {

/// Collects the wordings below an element: elements with children are tables, the others texts.
void LoadTable(const pugi::xml_node& element, const QString& table, std::map<QString, QString>& wordings) {
    for (const pugi::xml_node& child : element.children()) {
        if (child.type() != pugi::node_element)
            continue;
        const QString name = XmlUtils::Name(child);
        // Username inside HelpText inside Teacher gets the key Teacher+HelpText.Username: a plus
        // between tables, a dot before the text.
        if (child.find_child([](const pugi::xml_node& node) { return node.type() == pugi::node_element; }))
            LoadTable(child, table.isEmpty() ? name : table + '+' + name, wordings);
        else
            wordings[table + '.' + name] = XmlUtils::GetAttribute(child, "value", XmlUtils::Text(child));
    }
}

}

const TextTable& SystemLanguage::Texts() {
    static const TextTable texts = TextsOf<SystemLanguage>("SystemLanguage");
    return texts;
}

void SystemLanguage::Translate(const TextTable& table, LanguageId language, const pugi::xml_node& root) {
    std::map<QString, QString> wordings;
    LoadTable(root, {}, wordings);
    // Keys that the table lacks are passed over without an error.
    for (const auto& [key, wording] : wordings)
        if (const auto found = table.find(key); found != table.end() && found->second->Language() == language)
            found->second->SetText(wording);
}

void SystemLanguage::RemoveTranslation(const TextTable& table, LanguageId language) {
    for (const auto& [key, text] : table)
        if (text->Language() == language)
            text->SetText({});
}

}
