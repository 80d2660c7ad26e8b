using System.Runtime.InteropServices;

namespace Engine;

/// A colour as textures and vertices store it.
[StructLayout(LayoutKind.Sequential)]
public record struct Color32(byte r, byte g, byte b, byte a = 255)
{
    public static readonly Color32 White = new(255, 255, 255);

    public static implicit operator Color(Color32 c) => new(c.r / 255f, c.g / 255f, c.b / 255f, c.a / 255f);
    public static implicit operator Color32(Color c) => new(ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(c.a));

    static byte ToByte(float x) => (byte)(Math.Clamp(x, 0, 1) * 255 + .5f);
}
