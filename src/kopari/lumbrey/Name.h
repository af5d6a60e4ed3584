#pragma once

#include "lumbrey/MoneyView.h"

namespace Lumbrey {

class LuCoinInfo;
class TextButton;

/// The student explores the coins: each can be seen large, turned over, and heard by all its names.
class Name : public MoneyView {
public:
    void Init(Kopari::KopWindow& window);

    bool HandleCommand(const CommandInfo& command) override;

protected:
    Ref<Quenlow::SpeechResource> IntroSpeech() const override;
    Ref<ProblemGenerator> GetProblemGenerator(const LuCoinSet&) override { return nullptr; }
    bool SetProblem(const std::vector<int>&, const std::vector<int>&) override { return false; }

private:
    void LayOutTray();
    /// Shows a coin from the tray large, with its names.
    void Display(LuCoin& coin);
    void ShowNames(const LuCoinInfo& kind);
    /// One name is spoken at a time; the others can't be pressed meanwhile.
    void Speak(size_t name);
    void OnSpoken();

    Quenlow::Rect _tray;
    Ref<LuCoin> _chosen, _large;
    std::vector<Ref<TextButton>> _names;
    /// What the next press on the large coin says.
    size_t _nextName = 0;
    const CommandInfo _choose = CommandInfo::Create(), _spoken = CommandInfo::Create();
};

}
