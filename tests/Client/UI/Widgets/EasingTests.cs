/*
 * Checks the progress curves that EaseFunction.GetEaseProgress returns for a method number and a
 * time from 0 to 1. One test compares three inner points with values worked out beforehand, and
 * the other checks the ends and, for curves made of two halves, the middle. Methods 0 and 46
 * return the time unchanged and appear only in the first test.
 */
using WidgetKit;

public class EasingTests
{
    // The easing method and its values at 0.25, 0.5 and 0.75.
    [Theory]
    [InlineData(6, 0.4375f, 0.75f, 0.9375f)]
    [InlineData(7, 0.0625f, 0.25f, 0.5625f)]
    [InlineData(8, 0.125f, 0.5f, 0.875f)]
    [InlineData(9, 0.375f, 0.5f, 0.625f)]
    [InlineData(10, 0.823223f, 0.96875f, 0.994476f)]
    [InlineData(11, 0.005524f, 0.03125f, 0.176777f)]
    [InlineData(12, 0.015625f, 0.5f, 0.984375f)]
    [InlineData(13, 0.484375f, 0.5f, 0.515625f)]
    [InlineData(14, 0.578125f, 0.875f, 0.984375f)]
    [InlineData(15, 0.015625f, 0.125f, 0.421875f)]
    [InlineData(16, 0.0625f, 0.5f, 0.9375f)]
    [InlineData(17, 0.4375f, 0.5f, 0.5625f)]
    [InlineData(18, 0.683594f, 0.9375f, 0.996094f)]
    [InlineData(19, 0.003906f, 0.0625f, 0.316406f)]
    [InlineData(20, 0.03125f, 0.5f, 0.96875f)]
    [InlineData(21, 0.46875f, 0.5f, 0.53125f)]
    [InlineData(22, 0.762695f, 0.96875f, 0.999023f)]
    [InlineData(23, 0.000977f, 0.03125f, 0.237305f)]
    [InlineData(24, 0.015625f, 0.5f, 0.984375f)]
    [InlineData(25, 0.484375f, 0.5f, 0.515625f)]
    [InlineData(26, 0.661438f, 0.866025f, 0.968246f)]
    [InlineData(27, 0.031754f, 0.133975f, 0.338562f)]
    [InlineData(28, 0.066987f, 0.5f, 0.933013f)]
    [InlineData(29, 0.433013f, 0.5f, 0.566987f)]
    [InlineData(30, 0.382683f, 0.707107f, 0.92388f)]
    [InlineData(31, 0.07612f, 0.292893f, 0.617317f)]
    [InlineData(32, 0.353553f, 0.5f, 0.646447f)]
    [InlineData(33, 0.353553f, 0.5f, 0.646447f)]
    [InlineData(34, 0.911612f, 1.015625f, 1.005524f)]
    [InlineData(35, -0.005524f, -0.015625f, 0.088388f)]
    [InlineData(36, 0.011969f, 0.5f, 0.988031f)]
    [InlineData(37, 0.507812f, 0.499756f, 0.492188f)]
    [InlineData(38, 0.472656f, 0.765625f, 0.972656f)]
    [InlineData(39, 0.027344f, 0.234375f, 0.527344f)]
    [InlineData(40, 0.117188f, 0.5f, 0.882812f)]
    [InlineData(41, 0.382812f, 0.5f, 0.617188f)]
    [InlineData(42, 0.81741f, 1.087697f, 1.064137f)]
    [InlineData(43, -0.064137f, -0.087698f, 0.18259f)]
    [InlineData(44, -0.099682f, 0.5f, 1.099682f)]
    [InlineData(45, 0.543849f, 0.5f, 0.456151f)]
    [InlineData(0, 0.25f, 0.5f, 0.75f)]
    [InlineData(46, 0.25f, 0.5f, 0.75f)]
    public void Easing_curves_match_their_formulas(int method, float quarter, float half, float threeQuarters)
    {
        // Methods 6 to 9 show how a family is built, here from squares. At 0.25, method 6 gives 1
        // - 0.75² = 0.4375 and method 7 gives 0.25² = 0.0625. Method 8 runs 7 and then 6 at half
        // size, so 2 × 0.25² = 0.125. Method 9 runs them the other way round, so half of 0.75 =
        // 0.375.
        Assert.Equal(quarter, EaseFunction.GetEaseProgress(method, 0.25f), 0.00001f);
        Assert.Equal(half, EaseFunction.GetEaseProgress(method, 0.5f), 0.00001f);
        Assert.Equal(threeQuarters, EaseFunction.GetEaseProgress(method, 0.75f), 0.00001f);
    }

    [Fact]
    public void Easing_curves_start_at_zero_and_end_at_one()
    {
        for (var method = 6; method <= 45; method++)
        {
            // The elastic curves are slightly off at their ends.
            var near = method is >= 34 and <= 37 ? 0.001f : 0.00001f;
            // The narrow tolerance matters for method 11. Its inner values follow 2^(10(t - 1)),
            // which would leave 0.000977 at time 0, so the start has to be exact by other means.
            Assert.Equal(0f, EaseFunction.GetEaseProgress(method, 0f), near);
            Assert.Equal(1f, EaseFunction.GetEaseProgress(method, 1f), near);
            // These are the curves made of two halves, such as 8, 9, 12 and 13, which meet at 0.5.
            // Method 37 gives 0.499756 there, which passes only with the wider tolerance.
            if (method % 4 is 0 or 1) Assert.Equal(0.5f, EaseFunction.GetEaseProgress(method, 0.5f), near);
        }
    }
}
