namespace Client;

/// Blurs the next picture of its camera, once each time it is enabled, and shows it in an image. The capture belongs to
/// whoever shows or keeps it from then on, and is his to destroy.
public sealed class ImageEffect_BlurBox : Component
{
    const string ShaderName = "ImageEffect/Unlit/BlurBox";
    const int Reduction = 8, Passes = 2;

    public Shader? BlurBoxShader;
    public Material? BlurBoxMaterial;
    public float BlurSize = .5f;
    public RawImage? m_rawImage;
    public RenderTexture? buffer;

    readonly CommandList commands = new("BlurBox");
    Camera? eye;

    public override void OnFirstFrame() => FindShader();

    void FindShader()
    {
        if (BlurBoxShader == null) BlurBoxShader = Shader.Find(ShaderName);
        if (BlurBoxShader == null) Enabled = false;
    }

    public override void OnEnable()
    {
        buffer = null;
        eye = GetComponent<Camera>();
        if (eye != null) eye.Finished += Capture;
    }

    public override void OnDisable()
    {
        if (eye != null) eye.Finished -= Capture;
        eye = null;
        if (BlurBoxMaterial != null) DestroyNow(BlurBoxMaterial);
        BlurBoxMaterial = null;
    }

    void Capture(CameraPicture picture)
    {
        if (buffer == null && BlurSize != 0 && BlurBoxShader != null) Blur(picture.Target);
        Enabled = false;
    }

    void Blur(RenderTexture image)
    {
        if (BlurBoxMaterial == null) BlurBoxMaterial = new(BlurBoxShader);
        int width = Math.Max(1, image.Width / Reduction), height = Math.Max(1, image.Height / Reduction);
        buffer = Pass(image, width, height, 1);
        for (int i = 0; i < Passes; i++)
        {
            var sharper = buffer;
            buffer = Pass(sharper, width, height, BlurSize * i + .5f);
            DestroyNow(sharper);
        }
        if (m_rawImage == null) return;
        m_rawImage.texture = buffer;
        m_rawImage.Enabled = true;
    }

    RenderTexture Pass(RenderTexture from, int width, int height, float offset)
    {
        var to = new RenderTexture(width, height, 0) { Name = "Blurred" };
        commands.Clear();
        commands.SetGlobal("_BlurOffset", offset);
        commands.Copy(from, to, BlurBoxMaterial);
        World.Current.Part<Drawing>().Run(commands);
        return to;
    }
}
