namespace Engine;

/// When passes run. Any number between fits; equal ones run in the order in which they were added.
public static class PassEvents
{
    public const int BeforeRendering = 0, BeforeOpaque = 250, Opaque = 275, AfterOpaque = 300, Sky = 350, BeforeTransparent = 450,
        Transparent = 475, AfterTransparent = 500, BeforeImageEffects = 550, AfterRendering = 1000;
}

/// One step of a camera's picture.
public abstract class RenderPass
{
    public string Name = "";
    public int Event = PassEvents.AfterOpaque;

    /// Before anything of the picture is drawn; its target is known.
    public virtual void Configure(CameraPicture picture) { }
    public abstract void Execute(CommandList commands, CameraPicture picture);
    /// After the whole picture.
    public virtual void CleanUp(CommandList commands) { }
}

/// Adds passes to the cameras that it concerns. Its public fields are set by content.
[Authored]
public abstract class RendererFeature
{
    public bool active = true;
    public abstract void AddPasses(CameraPicture picture);
}

/// What cameras draw besides the scene's objects, in this order.
[Asset("renderer")]
public sealed class RendererAsset : EngineObject
{
    public List<RendererFeature> features = [];
}

/// Draws the objects that a camera sees.
public sealed class DrawObjectsPass : RenderPass
{
    readonly ObjectFilter filter;

    public DrawObjectsPass(string name, int atEvent, bool transparent, int layerMask = -1, params string[] passes)
    {
        (Name, Event) = (name, atEvent);
        filter = new() { Transparent = transparent, LayerMask = layerMask };
        if (passes.Length > 0) filter.Passes = passes;
    }

    public override void Execute(CommandList commands, CameraPicture picture) => commands.DrawVisible(filter);
}

/// Runs commands that somebody else wrote.
sealed class AttachedPass : RenderPass
{
    internal CommandList? Commands;
    public override void Execute(CommandList commands, CameraPicture picture) { }
}
