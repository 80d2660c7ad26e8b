using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// Plays the mix on the machine's sound device; where there is none, on a silent one that keeps time.
sealed unsafe class SdlSound : IDisposable
{
    readonly SoundMixer mixer;
    readonly GCHandle self;
    readonly float[] block = new float[4096];
    SDL_AudioStream* stream;

    SdlSound(SoundMixer mixer)
    {
        this.mixer = mixer;
        self = GCHandle.Alloc(this);
    }

    /// Null when there is not even a silent device.
    public static SdlSound? Open(SoundMixer mixer)
    {
        var sound = new SdlSound(mixer);
        // Asking ALSA for a card that isn't there fills the terminal.
        bool hasCard = !OperatingSystem.IsLinux() || Directory.Exists("/dev/snd");
        if (sound.Start(hasCard ? null : "pipewire,pulseaudio,dummy") || sound.Start("dummy")) return sound;
        Log.Warn($"no sound: {SDL_GetError()}");
        sound.self.Free();
        return null;
    }

    bool Start(string? driver)
    {
        if (driver is not null) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, driver);
        // A fiftieth of a second: soon enough for a click, long enough for a busy machine.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "1024");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return false;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioClip.Rate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, GCHandle.ToIntPtr(self));
        if (stream != null && SDL_ResumeAudioStreamDevice(stream)) return true;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return false;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Feed(nint self, SDL_AudioStream* stream, int wanted, int total)
    {
        var sound = (SdlSound)GCHandle.FromIntPtr(self).Target!;
        try { sound.Feed(stream, wanted); }
        catch (Exception e) { Log.Exception(e); }              // past this point it would end the process
    }

    void Feed(SDL_AudioStream* stream, int wanted)
    {
        for (int left = wanted; left > 0;)
        {
            var piece = block.AsSpan(0, Math.Min(block.Length, (left / sizeof(float) + 1) & ~1));
            mixer.Mix(piece);
            fixed (float* samples = piece) SDL_PutAudioStreamData(stream, (nint)samples, piece.Length * sizeof(float));
            left -= piece.Length * sizeof(float);
        }
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        self.Free();
    }
}
