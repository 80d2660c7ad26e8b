/*
 * Turns a text into a centred black-on-white QR picture of the given size, or null when there is
 * no text, no size or no room.
 */
using QRCoder;

namespace Client;

public static class LuaQRCodeUtil
{
    /// Light around the code, in modules.
    const int Margin = 3;

    /// Black on white, as large as whole pixels a module allow. None when the text doesn't fit.
    public static Texture2D? GetQRCodeTextureFromStr(int width, int height, string QRstr)
    {
        if (width <= 0 || height <= 0 || string.IsNullOrEmpty(QRstr)) return null;
        try
        {
            using var code = QRCodeGenerator.GenerateQrCode(QRstr, QRCodeGenerator.ECCLevel.L, forceUtf8: true, utf8BOM: false, QRCodeGenerator.EciMode.Utf8);
            const int builtInMargin = 4;
            int modules = code.ModuleMatrix.Count - 2 * builtInMargin;
            // Integer division floors to whole pixels: 21 modules in 256 pixels give 256 / (21 +
            // 6) = 9, while 26 pixels give 0 and so no picture.
            int pixels = Math.Min(width, height) / (modules + 2 * Margin);
            if (pixels == 0) return null;
            int left = (width - modules * pixels) / 2, bottom = (height - modules * pixels) / 2;

            var picture = new Picture(width, height);
            picture.Pixels.AsSpan().Fill(255);
            // Matrix rows run from the top and picture rows from the bottom, so the row index is
            // mirrored; adding builtInMargin skips the generator's own border.
            for (int y = 0; y < modules * pixels; y++)
                for (int x = 0; x < modules * pixels; x++)
                    if (code.ModuleMatrix[builtInMargin + modules - 1 - y / pixels][builtInMargin + x / pixels]) picture[left + x, bottom + y] = new Color32(0, 0, 0, 255);
            return new Texture2D(picture);
        }
        catch (Exception e) when (e is QRCoder.Exceptions.DataTooLongException or ArgumentException)
        {
            return null;
        }
    }
}
