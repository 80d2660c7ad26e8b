namespace Client;

/// Blurs one picture of its camera, shows it in a raw image and switches itself off. The capture then belongs to whoever
/// shows or keeps it.
public sealed class ImageEffect_BlurBox : Component
{
    const string ShaderName = "ImageEffect/Unlit/BlurBox";

    /// An eighth of the picture each way.
    const int Smaller = 8;

    public float BlurSize = .5f;
    public RawImage? m_rawImage;

    Camera? eye;
    RenderTexture? buffer;

    public override void OnEnable()
    {
        buffer = null;
        eye = GetComponent<Camera>();
        if (eye == null || BlurSize == 0 || Shader.Find(ShaderName) is null)
        {
            Enabled = false;
            return;
        }
        eye.AboutToRender += Begin;
        eye.Finished += Show;
    }

    public override void OnDisable()
    {
        if (eye == null) return;
        eye.AboutToRender -= Begin;
        eye.Finished -= Show;
    }

    void Begin(CameraPicture picture)
    {
        buffer = new(picture.Target.Width / Smaller, picture.Target.Height / Smaller, depthBits: 0) { Name = "Blur" };
        picture.Add(new Pass { To = buffer, BlurSize = BlurSize });
    }

    void Show(CameraPicture picture)
    {
        if (buffer == null) return;
        if (m_rawImage != null) (m_rawImage.texture, m_rawImage.Enabled) = (buffer, true);
        Enabled = false;
    }

    sealed class Pass : RenderPass
    {
        public RenderTexture To = null!;
        public float BlurSize;

        public Pass() => (Name, Event) = ("Blur", PassEvents.AfterRendering);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            // There and back, so that the last of the three steps lands in the capture.
            commands.Take("_BlurBetween", To.Width, To.Height);
            commands.Copy(TargetName.Camera, To, Blurring(1));
            commands.Copy(To, "_BlurBetween", Blurring(.5f));
            commands.Copy("_BlurBetween", To, Blurring(BlurSize + .5f));
            commands.Release("_BlurBetween");
        }

        static Material Blurring(float reach)
        {
            var material = new Material(ShaderName);
            material.SetFloat("_Reach", reach);
            return material;
        }
    }
}
