/*
 * Checks how shaders are read from text, how materials answer for values, and how textures keep
 * track of changed pixels. One shader text serves several tests: its head gives defaults, which a
 * material returns until it is given values of its own. The texture tests need no device, as they
 * work on the pixels in memory.
 */
#include "engine/render/Material.h"

#include <stdexcept>

#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "tests/support/TestApp.h"

using namespace engine;
using testing::ElementsAre;

namespace {
constexpr std::string_view Glass = R"(
type Transparent
queue transparent 7
texture _MainTex black
color _Color 1 0.5 0
global vector _Wind 1 2 3 4
keywords FROZEN

pass
blend alpha
depth-write off
stencil _SpriteStencilComp 1 replace
vertex
void main() { gl_Position = ToScreen(ToWorld(Position)); }
fragment
void main() { Result = _Color; }
)";
}

TEST(Shader, ReadsItsHeadAndItsPasses) {
    const auto shader = ParseShader("Glass", Glass);
    EXPECT_EQ(shader->RenderType, "Transparent");
    EXPECT_EQ(shader->Queue, Queue::Transparent + 7);
    ASSERT_EQ(shader->Passes.size(), 1u);
    const PassState& state = shader->Passes[0].State;
    EXPECT_EQ(state.Blending, PassState::Blend::Alpha);
    EXPECT_FALSE(state.WritesDepth);
    EXPECT_EQ(state.StencilTestValue, Property("_SpriteStencilComp"));
    EXPECT_EQ(state.Stencil, PassState::StencilAction::Replace);
    EXPECT_THAT(shader->Passes[0].Fragment, testing::StartsWith("void main() { Result = _Color; }"));
}

TEST(Shader, NamesTheLineThatIsWrong) {
    try {
        // The bad word stands in the second line of the text, and the message has to count lines
        // from 1.
        ParseShader("Broken", "type Opaque\nqueue tomorrow\n");
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "line 2: unknown word \"tomorrow\"");
    }
}

TEST(Shader, AMissingOneLeavesAStandInAndOneLine) {
    LogRecord log;
    const Material first("Nobody/Wrote/This"), second("Nobody/Wrote/This");
    EXPECT_TRUE(first.Shader().IsMissing);
    EXPECT_EQ(first.Shader().Passes.size(), 1u);
    EXPECT_EQ(log.Errors(), 1);
}

TEST(Material, AnswersWithItsOwnValuesElseWithTheShadersOwn) {
    Material material(ParseShader("Glass", Glass));
    EXPECT_TRUE(material.Has("_Color"));
    // The head declares this one as global, so it does not belong to the material.
    EXPECT_FALSE(material.Has("_Wind"));
    // The shader gives three numbers; the missing alpha becomes 1.
    EXPECT_EQ(material.Color("_Color"), (Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(material.RenderQueue(), Queue::Transparent + 7);

    Material copy = material;
    // Changes to the copy must not reach the material it was made from, until CopyFrom takes over
    // values, keywords and queue together.
    copy.Set("_Color", Color{0, 0, 1, 1});
    copy.SetKeyword("FROZEN", true);
    copy.SetRenderQueue(2100);
    EXPECT_EQ(material.Color("_Color"), (Color{1, 0.5f, 0, 1}));

    material.CopyFrom(copy);
    EXPECT_EQ(material.Color("_Color"), (Color{0, 0, 1, 1}));
    EXPECT_TRUE(material.HasKeyword("FROZEN"));
    EXPECT_EQ(material.RenderQueue(), 2100);
}

TEST(Texture, RemembersWhichPartTheDeviceHasToTakeOver) {
    Texture texture(8, 4);
    // A new texture counts as changed, so this empties the record before the pixels that matter
    // are set.
    texture.TakeChanges();
    texture.Set(2, 1, {255, 0, 0, 255});
    texture.Set(5, 3, {0, 255, 0, 255});
    texture.Set(-1, 9, {});  // outside

    const Texture::Area changes = texture.TakeChanges();
    // Right and top are exclusive: pixels (2, 1) and (5, 3) give 2, 1, 6, 4. The pixel outside
    // must not widen the area.
    EXPECT_THAT((std::vector{changes.Left, changes.Bottom, changes.Right, changes.Top}), ElementsAre(2, 1, 6, 4));
    EXPECT_TRUE(texture.TakeChanges().IsEmpty());
    EXPECT_EQ(texture.At(2, 1), (Pixel{255, 0, 0, 255}));
}

TEST(Texture, SamplesBetweenItsPixels) {
    Texture texture(2, 1);
    texture.Set(0, 0, {0, 0, 0, 255});
    texture.Set(1, 0, {255, 255, 255, 255});
    // The centres of the two pixels lie at 0.25 and 0.75, so 0.5 is halfway between black and
    // white. At 0 the first pixel counts alone, without a share of the one at the far end.
    EXPECT_NEAR(texture.Sample({0.5f, 0.5f}).R, 0.5f, 0.01f);
    EXPECT_NEAR(texture.Sample({0, 0.5f}).R, 0, 0.01f);
    texture.Filter = TextureFilter::Point;
    // Without smoothing, 0.51 * 2 = 1.02 falls into the second pixel.
    EXPECT_NEAR(texture.Sample({0.51f, 0.5f}).R, 1, 0.01f);
}
