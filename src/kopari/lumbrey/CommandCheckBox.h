#pragma once

#include "controls/ScrollListCheckbox.h"
#include "framework/View.h"

namespace Lumbrey {

/// A row that tells the page when it is ticked or not any more.
class CommandCheckBox : public Quenlow::ScrollListCheckbox {
public:
    void Init(Quenlow::ScrollList& list, const QString& label) {
        ScrollListCheckbox::Init(list, Quenlow::Make<Quenlow::TextResource>(label));
    }

    /// For the page.
    Quenlow::Ref<Quenlow::Object> Data;
    /// Queued with the row.
    Quenlow::CommandInfo CheckCommand;

    void Toggle() override {
        ScrollListCheckbox::Toggle();
        if (const Quenlow::Ref<Quenlow::View> view = Owner(); view && CheckCommand)
            view->QueueCommand(CheckCommand.SubCommand(this));
    }
};

}
