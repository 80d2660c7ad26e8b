using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// Plays the mix on the machine's sound device. Where there is none it looks again now and then: headphones, and the
/// servers that many systems play through, may come later.
sealed unsafe partial class SdlSound : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    readonly SoundMixer mixer;
    readonly Func<string?> findDrivers;
    readonly GCHandle self;
    readonly float[] block = new float[4096];
    SDL_AudioStream* stream;
    Task<string?> drivers;
    bool told;

    /// `findDrivers`: those of SDL's that are worth a try, "" where it may choose by itself, null where it would be kept waiting.
    public SdlSound(SoundMixer mixer, Func<string?>? findDrivers = null)
    {
        this.mixer = mixer;
        this.findDrivers = findDrivers ?? FindDrivers;
        self = GCHandle.Alloc(this);
        drivers = Task.Run(this.findDrivers);
    }

    /// Whether a device takes the mix. Asked each frame.
    public bool Plays()
    {
        if (stream != null || !drivers.IsCompleted) return stream != null;
        string? names = drivers.IsFaulted ? null : drivers.Result;
        if (names is not null && Start(names)) return true;
        if (!told) Log.Info($"no sound yet: {drivers.Exception?.InnerException?.Message ?? (names is null ? "the system's sound server doesn't answer" : SDL_GetError())}");
        told = true;
        drivers = Task.Delay(Patience).ContinueWith(_ => findDrivers());
        return false;
    }

    bool Start(string names)
    {
        if (names != "") SDL_SetHint(SDL_HINT_AUDIO_DRIVER, names);
        else SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        // A fiftieth of a second: soon enough for a click, long enough for a busy machine.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "1024");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return false;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioClip.Rate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, GCHandle.ToIntPtr(self));
        if (stream != null && SDL_ResumeAudioStreamDevice(stream)) return true;
        Stop();
        return false;
    }

    void Stop()
    {
        if (stream != null) SDL_DestroyAudioStream(stream);
        stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// SDL looks for the device in the main thread. A sound server that hangs would stop the game there for up to a minute, so it is
    /// first tried elsewhere. Headphones that have to wake up may take a second or two, each time.
    static string? FindDrivers()
    {
        if (!OperatingSystem.IsLinux()) return "";
        long began = Stopwatch.GetTimestamp();
        bool lacksOutput = PulseLacksOutput();
        if (Stopwatch.GetElapsedTime(began) > Patience) return null;
        // Asking ALSA for a card that isn't there fills the terminal.
        bool hasCard = Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "pcm*p").Any();
        return (lacksOutput, hasCard) switch
        {
            (false, true) => "",
            (false, false) => "pulseaudio,pipewire",
            (true, true) => "pipewire,alsa",
            (true, false) => "pipewire",
        };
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
        if (stream != null) Stop();
        self.Free();
    }

    // ---- SDL crashes on a PulseAudio server that has no output at all

    static bool PulseLacksOutput()
    {
        const int playback = 1, noEntity = 5;
        var format = new PulseFormat { Format = 5, Rate = AudioClip.Rate, Channels = 2 };
        try
        {
            nint output = PulseOpen(null, App.Identifier, playback, null, App.Identifier, format, 0, 0, out int error);
            if (output != 0) PulseClose(output);
            return output == 0 && error == noEntity;
        }
        catch (DllNotFoundException) { return false; }
    }

    struct PulseFormat
    {
        public int Format;
        public uint Rate;
        public byte Channels;
    }

    [LibraryImport("libpulse-simple.so.0", EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint PulseOpen(string? server, string name, int direction, string? device, string streamName, in PulseFormat format, nint map, nint buffer, out int error);

    [LibraryImport("libpulse-simple.so.0", EntryPoint = "pa_simple_free")]
    private static partial void PulseClose(nint output);
}
