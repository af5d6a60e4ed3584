#pragma once

#include "core/Ref.h"

#include <QString>

#include <any>
#include <concepts>
#include <memory>
#include <type_traits>

namespace Quenlow {

/// Something the program can be asked to do. Commands are told apart by their root; one that was made from another
/// carries a payload and counts as the same command. `CommandInfo()` is no command at all.
class CommandInfo {
public:
    CommandInfo() = default;
    /// A new command, different from all others.
    static CommandInfo Create() { return CommandInfo(std::make_shared<char>()); }

    explicit operator bool() const { return bool(_root); }
    /// The same command, whatever both carry.
    friend bool operator==(const CommandInfo& a, const CommandInfo& b) { return a._root == b._root; }

    /// This command about an object. Only looks at it: whoever stores the command must know that the object lives.
    CommandInfo SubCommand(Object* about) const {
        CommandInfo command(_root);
        command._object = about;
        return command;
    }
    template <class T>
    CommandInfo SubCommand(const Ref<T>& about) const {
        return SubCommand(dynamic_cast<Object*>(about.Get()));
    }
    /// This command with a value: a number, an enumeration, a flag. Texts are always `QString`.
    template <class T>
    requires(!std::is_pointer_v<T>) CommandInfo SubCommand(const T& value)
    const {
        CommandInfo command(_root);
        if constexpr (std::convertible_to<T, QString> && !std::same_as<T, QString>)
            command._value = QString(value);
        else
            command._value = value;
        return command;
    }
    CommandInfo SubCommand(const char* text) const { return SubCommand(QString::fromUtf8(text)); }

    /// The object it is about, if it is a `T`.
    template <class T>
    Ref<T> As() const {
        return Ref<T>(dynamic_cast<T*>(_object.Get()));
    }
    /// The value it carries, if it is exactly a `T`; null otherwise.
    template <class T>
    const T* Value() const {
        return std::any_cast<T>(&_value);
    }
    /// Whether it carries anything.
    bool HasInfo() const { return _value.has_value() || _object; }

private:
    explicit CommandInfo(std::shared_ptr<char> root) : _root(std::move(root)) {}

    std::shared_ptr<char> _root;
    Weak<Object> _object;
    std::any _value;
};

}
