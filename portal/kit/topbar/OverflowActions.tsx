import { type ReactNode, useEffect, useId, useRef, useState } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { EllipsisIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'

/** Makes the panel look like a menu. A button that has only an icon shows its title as text. */
const NARROW_PANEL = [
  'max-md:absolute max-md:top-full max-md:right-3 max-md:mt-1.5 max-md:w-72 max-md:flex-col max-md:items-stretch max-md:gap-0 max-md:rounded-xl max-md:bg-surface max-md:p-1.5 max-md:shadow-float',
  'max-md:[&>button]:flex max-md:[&>button]:h-11 max-md:[&>button]:w-full max-md:[&>button]:items-center max-md:[&>button]:justify-start max-md:[&>button]:gap-2.5 max-md:[&>button]:px-2.5 max-md:[&>button]:text-compact max-md:[&>button]:text-ink max-md:[&>button]:text-left',
  'max-md:[&>button>svg]:size-4 max-md:[&>button>svg]:text-muted max-md:[&>button:not([data-captioned])]:after:content-[attr(title)] max-md:[&>button:not([data-captioned])>span]:order-1',
  // On touch screens, another style uses `::after` to enlarge the tap area of a button. Here `::after` contains the
  // title, so reset its position.
  'max-md:[&>button:not([data-captioned])]:after:static',
  // Some buttons have a colored dot in place of an icon. Align it with the icons of the other buttons.
  'max-md:[&>[data-captioned]>span:empty]:mx-1.25',
  // Some icons have a dot in the corner. Hide it, because the title is now visible and says the same.
  'max-md:[&>button:not([data-captioned])>span:empty]:hidden',
]

/**
 * The buttons of the top bar. On wide screens they are in a row, on narrow ones in a panel behind "…". The closed panel
 * stays mounted and keeps its place, because a menu or dialog of its buttons may still be open.
 */
export function OverflowActions({ badge, children }: { badge: ReactNode; children: ReactNode }) {
  const t = useTexts(navTexts)
  const [open, setOpen] = useState(false)
  const toggle = useRef<HTMLButtonElement>(null)
  const panelId = useId()

  useEffect(() => {
    if (!open) return
    const listening = new AbortController()
    const { signal } = listening
    const close = () => {
      // If the focus is in the panel, move it to the button that opens the panel. Otherwise the focus would be lost.
      if (document.getElementById(panelId)?.contains(document.activeElement)) toggle.current?.focus()
      setOpen(false)
    }
    addEventListener('click', (click) => !toggle.current?.contains(click.target as Node) && close(), {
      signal,
      capture: true,
    })
    // If Escape has only closed a menu of the panel, the panel stays open. The menu's button gets the focus and needs
    // to be visible.
    addEventListener('keydown', (press) => press.key === 'Escape' && !press.defaultPrevented && close(), { signal })
    return () => listening.abort()
  }, [open, panelId])

  return (
    <>
      <IconButton
        ref={toggle}
        label={t('nav.mas')}
        aria-expanded={open}
        aria-controls={panelId}
        onClick={() => setOpen(!open)}
        className="md:hidden"
      >
        <EllipsisIcon />
        {badge}
      </IconButton>
      <div
        id={panelId}
        data-panel=""
        className={classNames('flex shrink-0 items-center gap-1', NARROW_PANEL, !open && 'max-md:invisible')}
      >
        {children}
      </div>
    </>
  )
}
