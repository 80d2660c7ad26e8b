namespace Client;

/// What the player saw last. It fades over the next scene where no loading window lies between the two.
sealed class PartingPicture : Component
{
    const float Seconds = .5f;

    CanvasGroup veil = null!;
    Texture2D picture = null!;

    public static void Show()
    {
        if (!World.Current.Display.HasGl || World.Current.Part<Drawing>().ReadScreen() is not { } seen) return;
        var home = new GameObject(nameof(PartingPicture), null, new RectTransform());
        World.Current.Keep(home);
        home.AddComponent<Canvas>(c => c.sortingOrder = 1000);
        var picture = new Texture2D(seen);
        var sheet = new RectTransform();
        new GameObject("Picture", home.transform, sheet).AddComponent<RawImage>(i => (i.texture, i.raycastTarget) = (picture, false));
        sheet.Fill();
        home.AddComponent<PartingPicture>(p => (p.veil, p.picture) = (home.AddComponent<CanvasGroup>(), picture));
    }

    public override void OnFrame()
    {
        veil.alpha -= Math.Min((float)Time.FrameDelta, 1 / 30f) / Seconds;           // the first frames of a scene are long
        if (veil.alpha <= 0) Destroy(gameObject);
    }

    public override void OnDestroy() => Destroy(picture);
}
