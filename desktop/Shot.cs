using System.Diagnostics;
using System.Numerics;

namespace Desktop;

/// `--shot FILE`: a picture of the first panel, as soon as the player could click on it.
sealed class Shot(string file)
{
    const double Patience = 60, Settling = .6;
    double readyAt = double.MaxValue;

    /// True when the picture is written. Throws with the reason when there will be none.
    public bool Take(World world)
    {
        double now = world.Clock.Real;
        if (readyAt == double.MaxValue && TakesClicks(world))
        {
            readyAt = now;
            Console.WriteLine($"first panel after {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s");
        }
        if (now < readyAt + Settling)
        {
            if (now > Patience && readyAt == double.MaxValue) throw new TimeoutException($"no panel took clicks within {Patience} seconds");
            return false;
        }
        var picture = world.Part<Drawing>().ReadScreen() ?? throw new InvalidOperationException("nothing was drawn");
        File.WriteAllBytes(file, picture.ToPng());
        return true;
    }

    /// A control would hear a click on its middle.
    static bool TakesClicks(World world)
    {
        if (EventSystem.Current is not { } events) return false;
        var hits = new List<RaycastResult>();
        foreach (var control in world.FindComponents<Selectable>())
        {
            if (!control.IsActiveAndEnabled || !control.IsInteractable() || control.transform is not RectTransform place) continue;
            var camera = control.GetComponentInParent<Canvas>()?.EventCamera;
            hits.Clear();
            events.RaycastAll(new PointerData { position = RectTransform.WorldToScreen(place.TransformPoint(new Vector3(place.rect.Center, 0)), camera) }, hits);
            for (var hit = hits.FirstOrDefault().gameObject.Live?.transform; hit != null; hit = hit.Parent)
                if (hit == place) return true;
        }
        return false;
    }
}
