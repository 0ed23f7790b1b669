/*
 * Draws a small decorative picture of the portal: a sidebar with menu lines, a top bar, and a
 * content area with two boxes and a bar chart. The colors are inline styles taken from the theme
 * passed in, because color classes would follow the active theme instead. The whole picture is
 * hidden from assistive technology.
 */
import { type Theme, themePalette } from '#core/theme/themes.ts'

/**
 * The first line is stronger than the others, like the selected entry of a menu.
 */
const MENU_LINE_OPACITIES = [0.8, 0.2, 0.2]
/**
 * In pixels, since React adds the unit to bare numbers. The heights also serve as React keys, so
 * no two may be equal.
 */
const BAR_HEIGHTS = [7, 12, 9, 16, 13]
/**
 * Here 16, so the fourth bar gets the full accent and the other four the soft one.
 */
const TALLEST_BAR = Math.max(...BAR_HEIGHTS)

/** Shows a miniature of the portal in the colors of `theme`, whichever theme is active. */
export function ThemePreview({ theme }: { theme: Theme }) {
  const { accent, accentSoft, soft, line, sidebar, topbar } = theme
  return (
    <span
      aria-hidden="true"
      className="flex h-28 overflow-hidden rounded-control border"
      style={{ borderColor: line, background: themePalette(theme.id).surface }}
    >
      <span className="flex w-10 flex-col items-center gap-2 pt-2.5" style={{ background: sidebar }}>
        <span className="mb-1 size-3 rounded-full" style={{ background: accent }} />
        {MENU_LINE_OPACITIES.map((opacity, index) => (
          <span key={index} className="h-1 w-5 rounded-full" style={{ background: accent, opacity }} />
        ))}
      </span>
      <span className="flex flex-1 flex-col">
        <span
          className="flex h-5 items-center justify-end border-b px-2"
          style={{ background: topbar, borderColor: line }}
        >
          <span className="size-2 rounded-full" style={{ background: accent }} />
        </span>
        <span className="flex flex-1 flex-col justify-between p-2.5">
          <span className="flex gap-1.5">
            <span className="h-2 w-12 rounded-full" style={{ background: accentSoft }} />
            <span className="h-2 w-7 rounded-full" style={{ background: soft }} />
          </span>
          <span className="flex h-7 gap-1.5">
            <span className="flex-1 rounded-md border" style={{ borderColor: line }} />
            <span className="flex-1 rounded-md border" style={{ borderColor: line }} />
          </span>
          <span className="flex items-end gap-1">
            {BAR_HEIGHTS.map((height) => (
              <span
                key={height}
                className="flex-1 rounded-t-xs"
                style={{ height, background: height === TALLEST_BAR ? accent : accentSoft }}
              />
            ))}
          </span>
        </span>
      </span>
    </span>
  )
}
