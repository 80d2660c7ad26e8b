namespace Engine;

/// Pictures over time, and a sound if it has one.
///
///     rate = 12
///     pictures = wave_1, wave_2, wave_3
///     sound = surf
[Asset("video")]
public sealed class VideoClip : EngineObject
{
    /// Pictures a second.
    public float rate = 12;
    public List<Texture2D> pictures = [];
    /// Begins with the first picture.
    public AudioClip? sound;

    public double Length => rate > 0 ? pictures.Count / rate : 0;

    /// The picture at that time; past the end it is the last one.
    public Texture2D? At(double seconds) => pictures.Count == 0 ? null : pictures[Math.Clamp((int)(seconds * rate), 0, pictures.Count - 1)];
}
