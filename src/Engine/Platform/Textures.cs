using static SDL.SDL3;

namespace Vendral.Engine;

/// <summary>The few calls of OpenGL by which pixels get into a texture where it lies.</summary>
static unsafe class Textures
{
    public const uint Flat = 0x0DE1;
    public const uint Format = 0x8058;

    const uint Rgba = 0x1908;
    const uint Bytes = 0x1401;

    static readonly delegate* unmanaged<int, uint*, void> generate = (delegate* unmanaged<
        int,
        uint*,
        void>)SDL_GL_GetProcAddress("glGenTextures");
    static readonly delegate* unmanaged<int, uint*, void> delete = (delegate* unmanaged<
        int,
        uint*,
        void>)SDL_GL_GetProcAddress("glDeleteTextures");
    static readonly delegate* unmanaged<uint, uint, void> bind = (delegate* unmanaged<
        uint,
        uint,
        void>)SDL_GL_GetProcAddress("glBindTexture");
    static readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> open =
        (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)SDL_GL_GetProcAddress(
            "glTexImage2D"
        );
    static readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> write =
        (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)SDL_GL_GetProcAddress(
            "glTexSubImage2D"
        );
    static readonly delegate* unmanaged<uint> error = (delegate* unmanaged<uint>)SDL_GL_GetProcAddress("glGetError");

    /// <summary>0 where the card has no room for it.</summary>
    public static uint Open(int width, int height)
    {
        uint texture;
        generate(1, &texture);
        bind(Flat, texture);
        // what somebody else left behind
        error();
        open(Flat, 0, (int)Format, width, height, 0, Rgba, Bytes, null);
        if (error() == 0)
            return texture;
        Delete(texture);
        return 0;
    }

    public static void Write(uint texture, int x, int y, int width, int height, uint* pixels)
    {
        bind(Flat, texture);
        write(Flat, 0, x, y, width, height, Rgba, Bytes, pixels);
    }

    public static void Delete(uint texture) => delete(1, &texture);
}
