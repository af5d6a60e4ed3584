#pragma once

#include "velloro/StoreInfo.h"

#include <QString>

namespace Velloro {

/// Something that the mall sells.
class InvType : public Quenlow::Object {
public:
    /// What is written down of a thing. Without a clip of its own, its description names the clip.
    struct Row {
        const char* picture;
        const char* category;
        const char* description;
        int price, giveTake;
        Shops stores;
        const char* clip = nullptr;
    };
    void Init(const Row& row);

    static const std::vector<Ref<InvType>>& Items();

    Ref<Quenlow::SpriteResource> Image;
    Ref<Quenlow::SpeechResource> Speech;
    /// Null for a thing that is the only one of its kind.
    Ref<Quenlow::SpeechResource> CategorySpeech;
    /// Empty for a thing that is the only one of its kind.
    QString Category;
    QString Description;
    /// In cents.
    int Price = 0;
    /// By how much a store's price may differ.
    int GiveTake = 0;
    Shops Stores;

    /// What a shopping list calls it. Whatever has the same label will do: any ball for "ball".
    const QString& ListLabel() const { return Category.isEmpty() ? Description : Category; }
    Ref<Quenlow::SpeechResource> ListSpeech() const { return CategorySpeech ? CategorySpeech : Speech; }
};

}
