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
  // On a touch screen the same `::after` covers the button to enlarge its tap area, so reset its position.
  'max-md:[&>button:not([data-captioned])]:after:static',
  // Align a button's dot with the icons of the other rows.
  'max-md:[&>[data-captioned]>span:empty]:mx-1.25',
  // Hide the dot in the corner of an icon: the visible title now says what it means.
  'max-md:[&>button:not([data-captioned])>span:empty]:hidden',
]

/**
 * The buttons of the top bar: a row on wide screens, a panel behind "…" on narrow ones. While the panel is closed they
 * stay mounted and in place, because a page's button may have an open menu or dialog.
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
      // Otherwise the focus would be lost with the focused button.
      if (document.getElementById(panelId)?.contains(document.activeElement)) toggle.current?.focus()
      setOpen(false)
    }
    addEventListener('click', (click) => !toggle.current?.contains(click.target as Node) && close(), {
      signal,
      capture: true,
    })
    // An Escape that closes an open menu does not close the panel, because the focus returns to the menu's button in
    // it.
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
