/*
 * Renders the scene from above into one texture each frame and hands it to shaders as a global,
 * together with the drawing camera's size and position. SetUpCam measures the ground that the
 * followed camera covers and places the drawing camera over it; DrawDiffuseMap then renders by
 * hand. The order matters, because SetUpCam also finds the drawing camera when none is assigned.
 * The texture lives from OnCreate to OnDestroy.
 */
namespace Client;

/// Bakes the ground around a camera's view, seen from above, into a texture that the scene's shaders read.
public sealed class TerrainMapRenderer : Component
{
    /// After so many seconds it switches its object off; 0 keeps it baking.
    public float autoCloseTime = 2;
    public Camera? camToDrawWith, followCam;
    public bool isFollowCam = true;
    public int layer;
    public float drawDistance = 100;
    public int resolution = 512;
    public RenderTexture? tempTex;
    public Vector3 centerPos;
    public float size;

    public override void OnCreate()
    {
        tempTex = new(resolution, resolution, 24) { Name = "TerrainDiffuse" };
        Shader.SetGlobal("_TerrainDiffuse", tempTex);
        if (autoCloseTime > 0) DelayCall(AutoClose, autoCloseTime);
    }

    public override void OnFrame()
    {
        SetUpCam();
        DrawDiffuseMap();
    }

    public void SetUpCam()
    {
        if (followCam != null && isFollowCam) FindArea(followCam);
        if (camToDrawWith == null) camToDrawWith = GetComponentInChildren<Camera>(includeInactive: true);
        // Without following, the drawing camera keeps the placement it has, but it has been looked
        // up by now, so DrawDiffuseMap can still use it.
        if (camToDrawWith == null || !isFollowCam) return;

        camToDrawWith.cullingMask = layer;
        camToDrawWith.orthographicSize = size;
        camToDrawWith.transform.Position = centerPos;
    }

    void FindArea(Camera view)
    {
        // Half the height and width of the view at drawDistance: 60 degrees and a distance of 100
        // give about 57.7 for `up`.
        float up = drawDistance * MathF.Tan(view.fieldOfView * Rotations.Degree / 2), right = up * view.Aspect;
        // The four far corners of the view and, as zero, the camera itself.
        Span<Vector3> points = [new(-right, -up, drawDistance), new(-right, up, drawDistance), new(right, up, drawDistance), new(right, -up, drawDistance), Vector3.Zero];
        var sum = Vector3.Zero;
        // Starting at 0 keeps centerPos.Y from falling below 0, even where all five points lie
        // lower.
        float top = 0, widest = 0;
        for (int i = 0; i < points.Length; i++)
        {
            points[i] = view.transform.Position + view.transform.TransformVector(points[i]);
            sum += points[i];
            top = MathF.Max(top, points[i].Y);
            // Across the ground only: the camera's height must not enlarge the area.
            for (int k = 0; k < i; k++) widest = MathF.Max(widest, new Vector2(points[i].X - points[k].X, points[i].Z - points[k].Z).Length());
        }
        centerPos = new(sum.X / points.Length, top, sum.Z / points.Length);
        // Half, because an orthographic size counts from the middle to the edge.
        size = widest / 2;
    }

    public void DrawDiffuseMap()
    {
        if (camToDrawWith == null) return;
        camToDrawWith.Enabled = true;
        camToDrawWith.target = tempTex;
        camToDrawWith.depthTexture = true;
        Shader.SetGlobal("_OrthographicCamSize", camToDrawWith.orthographicSize);
        Shader.SetGlobal("_OrthographicCamPos", new Vector4(camToDrawWith.transform.Position, 0));
        camToDrawWith.Render();
        camToDrawWith.Enabled = false;
    }

    public void AutoClose() => gameObject.SetActive(false);

    public override void OnDestroy()
    {
        if (tempTex != null) Destroy(tempTex);
    }
}
