namespace Tests;

public class MaskWindowTests
{
    static (UICommonMaskWindow Mask, GameObject[] Styles) Mask(PanelWorld ui)
    {
        var go = new GameObject("UICommonMaskWindow", UIManager.ANCHOR, new RectTransform());
        var styles = new[] { "root_1", "root_2", "root_3", "root_4" }.Select(n => new GameObject(n, go.transform, new RectTransform())).ToArray();
        new GameObject("imgBlur", go.transform, new RectTransform()).AddComponent<RawImage>(i => i.Enabled = false);
        return (go.AddComponent<UICommonMaskWindow>(), styles);
    }

    [Fact]
    public void The_backdrop_lies_below_the_highest_masked_window_in_its_style()
    {
        using var ui = new PanelWorld();
        var (mask, styles) = Mask(ui);
        var low = ui.Panel("low", mask: 1);
        var high = ui.Panel("high", ELayer.Top, 3);
        ui.Panel("plain").Show();
        Assert.False(mask.IsVisible());

        high.Show();
        Assert.Equal(["plain", "UICommonMaskWindow", "high"], ui.Shown);
        Assert.True(styles[2].ActiveSelf);
        low.Show();
        Assert.Equal(["plain", "UICommonMaskWindow", "high", "low"], ui.Shown);       // the layer counts before the time
        ui.Frame();
        Assert.Equal(high.canvas!.sortingOrder - 50, mask.canvas!.sortingOrder);

        high.Hide();
        Assert.Equal(["plain", "UICommonMaskWindow", "low"], ui.Shown);
        Assert.Equal([true, false, false, false], styles.Select(s => s.ActiveSelf));
        ui.Manager.DestroyPanel("low");                                             // the backdrop goes with it
        Assert.False(mask.IsVisible());
        Assert.Equal(["plain"], ui.Shown);
    }

    [Fact]
    public void A_blurring_window_keeps_its_picture_when_one_below_it_closes()
    {
        using var ui = new PanelWorld();
        var (mask, _) = Mask(ui);
        var blur = mask.transform.Find("imgBlur")!.GetComponent<RawImage>()!;
        UIBasePanel first = ui.Panel("first", mask: 3), second = ui.Panel("second", mask: 3);
        first.Show();
        ui.World.Frames(2);
        var early = blur.texture;
        Assert.True(early != null && blur.Enabled);
        second.Show();
        ui.World.Frames(2);
        var late = blur.texture;
        Assert.NotSame(early, late);

        first.Hide();
        Assert.Same(late, blur.texture);
        second.Hide();
        ui.World.Frames(2);
        Assert.True(blur.texture == null && late == null && early == null);          // nothing is left behind
    }

    [Fact]
    public void A_message_over_a_blurring_window_leaves_it_in_sight()
    {
        using var ui = new PanelWorld();
        var (mask, _) = Mask(ui);
        var blur = mask.transform.Find("imgBlur")!.GetComponent<RawImage>()!;
        UIBasePanel book = ui.Panel("book", mask: 3), message = ui.Panel("message", mask: 1);
        book.Show();
        ui.World.Frames(2);
        var picture = blur.texture;
        message.Show();
        ui.World.Frames(2);
        Assert.Equal(["book", "UICommonMaskWindow", "message"], ui.Shown);
        Assert.False(blur.IsActiveAndEnabled);
        message.Hide();
        ui.World.Frames(2);
        Assert.True(blur.IsActiveAndEnabled && picture != null);
        Assert.Same(picture, blur.texture);
    }

    [Fact]
    public void A_blurring_window_that_closes_at_once_leaves_no_picture()
    {
        using var ui = new PanelWorld();
        var (mask, _) = Mask(ui);
        var blur = mask.transform.Find("imgBlur")!.GetComponent<RawImage>()!;
        UIBasePanel first = ui.Panel("first", mask: 3), second = ui.Panel("second", mask: 3);
        first.Show();
        first.Hide();
        ui.World.Frames(2);
        Assert.True(blur.texture == null && !blur.Enabled);

        first.Show();
        ui.World.Frames(2);
        var picture = blur.texture;
        second.Show();
        second.Hide();
        ui.World.Frames(2);
        Assert.True(blur.Enabled && picture != null);
        Assert.Same(picture, blur.texture);
    }

    [Fact]
    public void An_unknown_style_is_told_and_changes_nothing()
    {
        using var ui = new PanelWorld();
        var (mask, styles) = Mask(ui);
        ui.Panel("one", mask: 1).Show();
        mask.SyncMaskFlag(9);
        Assert.Contains("ZERER_UIMaskPanel SyncMaskFlag Wrong MaskFlag: 9", Assert.Single(ui.Errors));
        Assert.True(styles[0].ActiveSelf);
        ui.Forgive();
    }
}
