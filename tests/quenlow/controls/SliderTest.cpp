/*
 * Checks that a slider turns presses, drags, keys and direct settings into rounded, limited
 * values, and queues a command only when the value changes. Values() empties the page's queue, so
 * each call covers only what happened since the last.
 */
#include "DialogTest.h"

#include "controls/Slider.h"

namespace Quenlow {

namespace {

struct SliderTest : DialogTest {
    /// The values that were queued since the last time.
    std::vector<double> Values(const Slider& slider) {
        stage.Frame(2);
        std::vector<double> values;
        for (const CommandInfo& command : std::exchange(page->commands, {}))
            if (command == slider.ValueChangedCommand())
                values.push_back(*command.Value<double>());
        return values;
    }
};

}

TEST_F(SliderTest, AFingerSlidesTheKnob) {
    const Ref<Slider> slider = Make<Slider>(*page, 220.0);
    slider->Place(100, 100);
    slider->SetMaxValue(10);
    slider->SetWholeValues(true);
    stage.Frame(2);

    // The knob is 20 wide, so its middle moves between 110 and 310.
    stage.Click(212, 110);
    EXPECT_EQ(slider->Value(), 5);
    EXPECT_EQ(Values(*slider), std::vector<double>{5});
    stage.Drag({212, 110}, {600, 300});
    EXPECT_EQ(slider->Value(), 10);
    EXPECT_EQ(Values(*slider).back(), 10);

    slider->SetValue(4.4);
    EXPECT_EQ(Values(*slider), std::vector<double>{4});
    // 4.4 was already rounded to 4, so this changes nothing and queues no command.
    slider->SetValue(4);
    EXPECT_TRUE(Values(*slider).empty());
    slider->Focus();
    stage.Press(Engine::KeyLeft);
    EXPECT_EQ(slider->Value(), 3);

    slider->SetActive(false);
    stage.Click(300, 110);
    EXPECT_EQ(slider->Value(), 3);
}

}
