using System.Diagnostics;

namespace Vendral.Engine;

public sealed partial class DrawingNotes
{
    /// <summary>Makes ready what was noted, once.</summary>
    sealed class Oven(DrawingNotes notes, TimeSpan share, Func<Task> nextFrame, bool isSure)
    {
        /// <summary>Pictures. A size that is seen in fewer belongs to a box that was growing.</summary>
        const int Resting = 3;

        /// <summary>Pictures that are baked before the first of them goes to the card: more would only fill the memory.</summary>
        const int Ahead = 32;

        readonly Pages pages = Context.Current.Part<Pages>();
        readonly Stopwatch busy = Stopwatch.StartNew();

        /// <summary>Each brings a picture to the card that other threads still bake.</summary>
        readonly Queue<Func<Task>> begun = [];

        /// <summary>Pages at the beginning of this frame.</summary>
        int opened = Context.Current.Part<Pages>().Count;

        public async Task ReadTemplates()
        {
            foreach (var template in Counted(notes.templates))
            {
                Context.Current.Part<TemplateShelf>().Get(template);
                await Rest();
            }
        }

        public async Task BakeBoxes()
        {
            var room = pages.Room;
            foreach (var ((style, size, state), seen) in Counted(notes.boxes))
            {
                var pixels = size * Canvas.Scale * Screen.Sharpness;
                if (seen < Resting || !isSure && Pages.IsLarge(pixels) && (room -= (long)(pixels.X * pixels.Y)) < 0)
                    continue;
                Bake();
                await Begin(async () =>
                {
                    // asked for each time, since a window that changes its size has all baked anew
                    Print? print = null;
                    while (Bake() is { } sprite && (print = Lay(sprite, 0)) == null)
                        await NextFrame();
                    (print?.Page as OwnPage)?.Wake();
                });

                Sprite? Bake() => Styles.Get(style).Bake(size, state, isSure);
            }
        }

        public async Task BakePictures()
        {
            foreach (var (key, width) in Counted(notes.pictures))
            {
                if (Assets.Load<Sprite>(key) is not { } sprite)
                    continue;
                var baking = sprite.Bake(width);
                await Begin(async () =>
                {
                    await baking;
                    Lay(sprite, width);
                });
            }
        }

        /// <summary>Ends when all boxes and pictures are on the card.</summary>
        public async Task Empty()
        {
            while (begun.TryDequeue(out var end))
            {
                await end();
                await Rest();
            }
        }

        public async Task PrepareFigures()
        {
            foreach (var (key, skin, scale, mirrored) in Counted(notes.figures))
            {
                if (!notes.kept.TryGetValue(key, out var look))
                    notes.kept[key] = look = Assets.Load<Look>(key);
                await (look?.Prepare(skin, scale, mirrored, Book.Interface) ?? Task.CompletedTask);
                await Rest();
            }
        }

        public async Task StampLetters()
        {
            var (fonts, stamps) = (Context.Current.Part<Fonts>(), Context.Current.Part<Stamps>());
            foreach (var (font, kind) in Counted(notes.letters))
            {
                stamps.Find(kind with { Face = fonts[font] })?.Sprite.Find(0, false);
                await Rest();
            }
        }

        IEnumerable<T> Counted<T>(IEnumerable<T> things)
        {
            foreach (var thing in things)
            {
                yield return thing;
                notes.baked++;
            }
        }

        async Task Begin(Func<Task> end)
        {
            begun.Enqueue(end);
            if (begun.Count > Ahead)
                await begun.Dequeue()();
            await Rest();
        }

        Print? Lay(Sprite sprite, float width) => isSure ? sprite.Find(width, false) : sprite.Lay(width);

        /// <summary>A new page takes the card as long as some hundred pictures.</summary>
        ValueTask Rest() => busy.Elapsed < share && pages.Count == opened ? default : NextFrame();

        async ValueTask NextFrame()
        {
            await nextFrame();
            opened = pages.Count;
            busy.Restart();
        }
    }
}
