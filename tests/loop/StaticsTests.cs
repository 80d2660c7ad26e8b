/*
 * Checks that Statics.Restart gives a class's static fields their initial values again, three
 * times in a row, after they were overwritten.
 */
namespace Tests;

public class StaticsTests
{
    static class Many
    {
        public static int Number = 7;
        public static List<int> Numbers = [1];
    }

    [Fact]
    public void A_class_of_statics_starts_again_as_often_as_asked()
    {
        for (var i = 0; i < 3; i++)
        {
            (Many.Number, Many.Numbers) = (0, []);
            Statics.Restart(typeof(Many));
            Assert.Equal((7, 1), (Many.Number, Many.Numbers.Single()));
        }
    }
}
