import { type ReactNode, useEffect, useId, useRef, useState } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { EllipsisIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'

const NARROW_PANEL =
  'max-md:absolute max-md:top-full max-md:right-3 max-md:mt-1.5 max-md:max-w-[calc(100vw-24px)] max-md:flex-wrap max-md:justify-end max-md:rounded-card max-md:bg-surface max-md:p-2 max-md:shadow-float max-md:[&_button]:min-h-10 max-md:[&_button]:min-w-10'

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
    addEventListener('keydown', ({ key }) => key === 'Escape' && close(), { signal })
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
        className={classNames('flex shrink-0 items-center gap-1', NARROW_PANEL, !open && 'max-md:invisible')}
      >
        {children}
      </div>
    </>
  )
}
