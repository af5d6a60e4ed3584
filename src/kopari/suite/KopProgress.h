#pragma once

#include "framework/NativeSprite.h"

namespace Kopari {

/// A row of dots at the bottom of a quiz, one for each problem; those that are done shine.
class KopProgress : public Quenlow::NativeSprite {
public:
    static constexpr double Diameter = 12;

    /// As many dots as the student's quizzes have problems.
    void Init(Quenlow::View& owner);
    void Init(Quenlow::View& owner, int max);
    /// How wide a row of so many dots is.
    static int CalcCanvasWidth(int max);

    int Max() const { return int(_dots.size()); }
    int Value() const { return _value; }
    void SetValue(int done);

private:
    int _value = 0;
    std::vector<Quenlow::Ref<Quenlow::NativeSprite>> _dots;
};

}
