namespace Engine;

/// What the sun sees of the things near the camera: how far its light comes.
sealed class ShadowMap(Drawing drawing, Painter painter)
{
    /// How far beyond the picture a thing may stand and still throw its shadow into it.
    const float reach = 15;

    readonly List<Renderer> casters = [];

    public void Draw(Gpu gpu, CameraPicture picture, List<Renderer> renderers)
    {
        painter.Shadows = false;
        var settings = drawing.Settings;
        var light = drawing.Lights.Count > 0 ? drawing.Lights[0] : null;
        if (light == null || light.shadows == ShadowKind.None || settings.ShadowDistance <= 0 || picture.Seen.Count == 0) return;

        var direction = light.transform.Forward;
        var toLight = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(light.transform.Rotation));
        if (!Gather(picture, renderers, direction, toLight, out var box)) return;

        foreach (var caster in casters) caster.Prepare(drawing.Stream, picture);
        drawing.Stream.Send(gpu);
        var map = painter.Temporary(new(settings.ShadowSize, settings.ShadowSize, TextureFormat.Depth));

        // Whole steps in size and whole texels in place, so that edges stand still while the camera moves.
        var size = MathF.Max(box.Size.X, box.Size.Y) * 1.05f + .5f;
        size = MathF.Pow(1.15f, MathF.Ceiling(MathF.Log(size, 1.15f)));
        var texel = size / map.Width;
        var center = new Vector2(MathF.Round(box.center.X / texel), MathF.Round(box.center.Y / texel)) * texel;
        // Behind the last caster the ground still has to be inside.
        float near = box.Min.Z - 1, length = MathF.Max(0, box.Size.Z) + 100;
        var matrix = toLight * Matrix4x4.CreateTranslation(-center.X, -center.Y, -near) * new Matrix4x4 { M11 = 2 / size, M22 = 2 / size, M33 = 2 / length, M43 = -1, M44 = 1 };

        painter.BeginShadows(gpu, picture, map, matrix);
        foreach (var caster in casters) painter.DrawShadow(caster);

        drawing.Globals.SetMatrix("ShadowMatrix", matrix * new Matrix4x4 { M11 = .5f, M22 = .5f, M33 = .5f, M41 = .5f, M42 = .5f, M43 = .5f, M44 = 1 });
        // A facet looks for its shadow this far above itself: as far as the four samples reach, or it would shade itself.
        drawing.Globals.SetVector("ShadowLook", new(light.shadowStrength, light.shadows == ShadowKind.Soft ? 1.2f / map.Width : 0, texel * 2.4f, 0));
        drawing.Globals.SetTexture("ShadowMap", map);
        painter.Shadows = true;
        painter.GiveBack(map);          // nobody else wants one of its kind, so it stays as it is until the next picture
    }

    /// Casters whose shadow may be in the picture, and the box around them as the light sees it.
    bool Gather(CameraPicture picture, List<Renderer> renderers, Vector3 direction, in Matrix4x4 toLight, out Bounds box)
    {
        casters.Clear();
        box = default;
        foreach (var renderer in Ahead.Of(renderers))
        {
            if (!renderer.castShadows || (picture.Camera.cullingMask & 1 << renderer.gameObject.Layer) == 0) continue;
            var own = renderer.Bounds;
            if (Vector3.Dot(own.center - picture.Position, picture.Forward) - own.extents.Length() > drawing.Settings.ShadowDistance) continue;
            if (!picture.Frustum.Touches(new Bounds(own.center, own.Size).Including(new Bounds(own.center + direction * reach, own.Size)))) continue;
            var seen = own.Moved(toLight);
            box = casters.Count == 0 ? seen : box.Including(seen);
            casters.Add(renderer);
        }
        if (casters.Count == 0) return false;
        // A wide thing must not take the texels from those near the camera.
        var eye = Vector3.Transform(picture.Position, toLight);
        var around = new Vector3(drawing.Settings.ShadowDistance);
        box = Bounds.Between(Vector3.Max(box.Min, eye - around), Vector3.Min(box.Max, eye + around));
        return box.extents is { X: > 0, Y: > 0 };
    }
}
