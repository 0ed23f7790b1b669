import { type ReactNode, useEffect, useId, useRef, useState } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { EllipsisIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'

/** It looks like any menu. A button that shows only its icon is written out by its title. */
const NARROW_PANEL = [
  'max-md:absolute max-md:top-full max-md:right-3 max-md:mt-1.5 max-md:w-72 max-md:flex-col max-md:items-stretch max-md:gap-0 max-md:rounded-xl max-md:bg-surface max-md:p-1.5 max-md:shadow-float',
  'max-md:[&>button]:flex max-md:[&>button]:h-11 max-md:[&>button]:w-full max-md:[&>button]:items-center max-md:[&>button]:justify-start max-md:[&>button]:gap-2.5 max-md:[&>button]:px-2.5 max-md:[&>button]:text-compact max-md:[&>button]:text-ink max-md:[&>button]:text-left',
  'max-md:[&>button>svg]:size-4 max-md:[&>button>svg]:text-muted max-md:[&>button:not([data-captioned])]:after:content-[attr(title)] max-md:[&>button:not([data-captioned])>span]:order-1',
  // For a finger the same `::after` is what widens a button, laid over it.
  'max-md:[&>button:not([data-captioned])]:after:static',
  // A dot stands where the other rows have their icon.
  'max-md:[&>[data-captioned]>span:empty]:mx-1.25',
  // One that hangs on an icon's corner goes: the written title says what it means.
  'max-md:[&>button:not([data-captioned])>span:empty]:hidden',
]

/**
 * The bar's buttons: a row on wide screens, a panel behind "…" on narrow ones. They stay mounted and keep their
 * place while the panel is closed, because a page's action may own an open menu or dialog.
 */
export function OverflowActions({ mark, children }: { mark: ReactNode; children: ReactNode }) {
  const t = useTexts(navTexts)
  const [open, setOpen] = useState(false)
  const toggle = useRef<HTMLButtonElement>(null)
  const panelId = useId()

  useEffect(() => {
    if (!open) return
    const listening = new AbortController()
    const { signal } = listening
    const close = () => {
      // The focus would be lost with the button that holds it.
      if (document.getElementById(panelId)?.contains(document.activeElement)) toggle.current?.focus()
      setOpen(false)
    }
    addEventListener('click', (click) => !toggle.current?.contains(click.target as Node) && close(), {
      signal,
      capture: true,
    })
    // Of an open menu's Escape the panel keeps out: the keyboard returns to the menu's button in it.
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
        {mark}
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
