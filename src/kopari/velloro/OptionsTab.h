#pragma once

#include "controls/TabView.h"
#include "velloro/VlPreferences.h"

namespace Quenlow {
class CheckBox;
class GroupBox;
}

namespace Velloro {

/// The activity's page of the options: whether students have it, how they shop, what the quiz asks, and which stores
/// are open.
class OptionsTab : public Quenlow::TabView {
public:
    void Init(Kopari::KopPreferences& suite, VlPreferences& options, Quenlow::TabControl& tabs);

    /// Refuses a mall without stores.
    bool OnOk() override;

private:
    void AddShopMode(double y);
    void AddQuizMode(double y);
    void AddStores(double y);
    Shops ChosenStores() const;

    Ref<VlPreferences> _options;
    Ref<Quenlow::GroupBox> _shopMode;
    std::map<Shop, Ref<Quenlow::CheckBox>> _stores;
};

}
