import { Dialog } from 'radix-ui'
import { useEffect, useRef, useState } from 'react'
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { isTypingText } from '#base/typing.ts'
import { BrandLogo } from '#core/ui/BrandLogo.tsx'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { NovedadesPanelProps } from '#core/updates/LazyNovedadesPanel.tsx'
import { NovedadPoints } from '#core/updates/NovedadPoints.tsx'
import { ChevronLeftIcon, ChevronRightIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { newsTexts } from '#locale/texts/news.ts'
import { useTexts } from '#locale/translate.ts'
import { NOVEDADES, type Novedad, textoDeNovedad } from './novedades.ts'
import { NOVEDAD_ICONS } from './novedadIcons.ts'

type RowProps = { entry: Novedad; unread: boolean; focused: boolean; onChoose: () => void }

function NovedadRow({ entry, unread, focused, onChoose }: RowProps) {
  const t = useTexts(newsTexts)
  const { fecha, titulo, resumen } = textoDeNovedad(entry, t.language)
  const Icon = NOVEDAD_ICONS[entry.icon]
  return (
    <button
      type="button"
      // biome-ignore lint/a11y/noAutofocus: focus returns to the row that was opened
      autoFocus={focused}
      className={classNames(
        'flex w-full gap-3 rounded-control p-2.5 text-left -outline-offset-2 transition-colors',
        unread ? 'bg-accent-soft/50 hover:bg-accent-soft' : 'hover:bg-soft',
      )}
      onClick={onChoose}
    >
      <span className="grid size-8 shrink-0 place-items-center rounded-full bg-accent-soft text-accent">
        <Icon strokeWidth={1.7} />
      </span>
      <span className="grid flex-1 gap-0.5">
        <span className="flex flex-wrap items-center gap-x-2 font-semibold">
          {titulo} {unread && <Pill tone="accent">{t('news.nuevo')}</Pill>}
        </span>
        <span className="text-muted text-note">{resumen}</span>
        <span className="text-caption text-muted">{fecha}</span>
      </span>
      <ChevronRightIcon className="self-center text-muted" />
    </button>
  )
}

function NovedadDetail({ entry, onBack }: { entry: Novedad; onBack: () => void }) {
  const t = useTexts(newsTexts)
  const { fecha, titulo, resumen, items } = textoDeNovedad(entry, t.language)
  return (
    <article className="overflow-y-auto p-4 pt-2.5">
      <ActionButton type="button" variant="ghost" autoFocus className="-ml-2 pl-1 text-accent" onClick={onBack}>
        <ChevronLeftIcon />
        {t('news.todas')}
      </ActionButton>
      <p className="mt-2 text-caption text-muted">{fecha}</p>
      <h3 className="text-heading">{titulo}</h3>
      <p className="mt-1 text-muted">{resumen}</p>
      <NovedadPoints items={items} />
    </article>
  )
}

/** Mounted only while the panel is open. So the panel always opens with the list, and not with a single entry. */
function NovedadesReader({ nuevas }: { nuevas: boolean }) {
  const t = useTexts(newsTexts)
  // The dialog returns the focus only to a `Dialog.Trigger`. Here another button has opened it, so return the focus
  // ourselves.
  useReturnFocusToOpener(() => document.querySelector('main'))
  const [{ chosen, lastRead }, setShown] = useState<{ chosen?: Novedad; lastRead?: Novedad }>({})
  return (
    <>
      <header className="flex shrink-0 items-center gap-2.5 bg-brand-night py-3 pr-2.5 pl-4 text-white">
        <BrandLogo size={20} />
        <div className="min-w-0 flex-1">
          <Dialog.Title className="font-bold text-card">{t('news.titulo')}</Dialog.Title>
          <p className="text-caption text-white/70">{t('news.sub')}</p>
        </div>
        {nuevas && !chosen && <Pill className="bg-white/15 text-white">{t('news.sin_ver')}</Pill>}
        <Dialog.Close aria-label={t('news.cerrar')} className={dialogClasses.close}>
          <CloseIcon />
        </Dialog.Close>
      </header>
      {chosen ? (
        <NovedadDetail entry={chosen} onBack={() => setShown({ lastRead: chosen })} />
      ) : (
        <ul className="grid gap-1 overflow-y-auto p-1.5">
          {NOVEDADES.map((entry) => (
            <li key={entry.titulo + entry.resumen}>
              <NovedadRow
                entry={entry}
                unread={nuevas && Boolean(entry.nuevo)}
                focused={entry === lastRead}
                onChoose={() => setShown({ chosen: entry })}
              />
            </li>
          ))}
        </ul>
      )}
    </>
  )
}

export default function NovedadesPanel({ open, onOpenChange, nuevas = false, onVistas }: NovedadesPanelProps) {
  const wasOpen = useRef(false)
  useEffect(() => {
    if (wasOpen.current && !open) onVistas?.()
    wasOpen.current = open
  }, [open, onVistas])

  return (
    <Dialog.Root open={open} onOpenChange={onOpenChange} modal={false}>
      <Dialog.Portal>
        <Dialog.Content
          aria-describedby={undefined}
          // If the user has started typing while the panel was downloaded, do not take the focus.
          onOpenAutoFocus={(event) => isTypingText() && event.preventDefault()}
          className="fixed bottom-4 left-4 z-dialog flex max-h-[min(520px,100dvh-80px)] w-90 max-w-[calc(100vw-32px)] animate-pop-in flex-col overflow-hidden rounded-card bg-surface text-ink shadow-float outline-none"
        >
          <NovedadesReader nuevas={nuevas} />
        </Dialog.Content>
      </Dialog.Portal>
    </Dialog.Root>
  )
}
