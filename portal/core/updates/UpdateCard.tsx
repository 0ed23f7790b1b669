import { ArrowPathIcon, CheckIcon, ChevronDownIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { updateTexts } from '#locale/texts/updates.ts'
import { useTexts } from '#locale/translate.ts'
import type { UpdateState } from '../desktopBridge.ts'
import { BrandLogo } from '../ui/BrandLogo.tsx'
import { ActionButton } from '../ui/Button.tsx'
import { dialogClasses } from '../ui/dialogClasses.ts'
import { NovedadPoints } from './NovedadPoints.tsx'
import { type UpdateCardProps, useUpdateCard } from './useUpdateCard.ts'

const FLOATING = 'fixed z-drawer animate-pop-in bg-surface text-ink shadow-float'
/** The minimized card stays for hours. It fits below the message input, so that it never covers its send button. */
const PILL =
  'right-2 bottom-0.5 flex h-6 items-center gap-1.5 rounded-full px-3 font-semibold text-caption hover:bg-soft'

function headlineKey({ afterUpdate, phase, notice }: UpdateState) {
  if (afterUpdate) return 'updated'
  if (phase === 'ready' || phase === 'downloading' || phase === 'installing') return phase
  return notice === 'error' || notice === 'current' ? notice : 'checking'
}

type FooterProps = { headline: ReturnType<typeof headlineKey>; card: ReturnType<typeof useUpdateCard> }

function UpdateFooter({ headline, card }: FooterProps) {
  const t = useTexts(commonTexts, updateTexts)
  if (headline === 'downloading' || headline === 'installing') return null
  const mainButton = (label: string, onClick: () => void) => (
    <button type="button" className={dialogClasses.primaryCompact} disabled={card.busy} onClick={onClick}>
      {label}
    </button>
  )
  return (
    <div className="flex justify-end gap-2 border-t px-4 py-3">
      {headline === 'updated' && !card.notesOpen && (
        <ActionButton type="button" variant="ghost" className="mr-auto -ml-3 text-accent" onClick={card.openNotes}>
          {t('update.what_changed')}
          <ChevronDownIcon />
        </ActionButton>
      )}
      {headline === 'updated' && mainButton(t('c.listo'), card.close)}
      {headline === 'ready' && mainButton(t('update.restart'), () => card.run('install'))}
      {headline === 'error' && mainButton(t('c.reintentar'), () => card.run('check'))}
      {(headline === 'current' || headline === 'checking') && (
        <ActionButton type="button" variant="ghost" disabled={card.busy} onClick={card.close}>
          {t('c.cerrar')}
        </ActionButton>
      )}
    </div>
  )
}

export function UpdateCard({ state, updates }: UpdateCardProps) {
  const t = useTexts(commonTexts, updateTexts)
  const card = useUpdateCard({ state, updates })
  const headline = headlineKey(state)
  const downloading = state.phase === 'downloading'
  const StatusIcon = !card.asPill && (headline === 'updated' || headline === 'current') ? CheckIcon : ArrowPathIcon
  const status = (
    <>
      <StatusIcon className="text-accent" />
      {t(`update.${headline}`)}{' '}
      {downloading && (
        <span className="figures ml-auto font-medium text-muted">{`${Math.round(state.progress)}%`}</span>
      )}
    </>
  )

  if (card.asPill) {
    return (
      <button type="button" className={`${FLOATING} ${PILL}`} onClick={card.expand}>
        {status}
      </button>
    )
  }

  return (
    <section
      aria-label={t('update.label')}
      className={`${FLOATING} right-4 bottom-4 w-80 max-w-[calc(100vw-32px)] overflow-hidden rounded-card`}
    >
      <header className="flex h-11 items-center gap-2 bg-brand-night pr-1.5 pl-4 font-bold text-compact text-white">
        <BrandLogo size={18} />
        <span aria-hidden="true">BRIVOK</span>
        {state.phase !== 'installing' && (
          <button
            type="button"
            aria-label={t('c.cerrar')}
            className={dialogClasses.close}
            disabled={card.busy}
            onClick={card.close}
          >
            <CloseIcon />
          </button>
        )}
      </header>
      <div className="grid gap-2 p-4 text-compact text-muted">
        <p role="status" className="flex items-center gap-2 font-semibold text-card text-ink">
          {status}
        </p>
        {headline === 'ready' && <p>{t('update.restart_hint')}</p>}
        {downloading && (
          <div
            role="progressbar"
            aria-label={t('update.progress')}
            aria-valuemin={0}
            aria-valuemax={100}
            aria-valuenow={Math.round(state.progress)}
            className="mt-1 h-1.5 overflow-hidden rounded-full bg-accent-soft"
          >
            <div className="h-full bg-accent transition-[width] duration-300" style={{ width: `${state.progress}%` }} />
          </div>
        )}
        {headline === 'updated' && (
          <div className="max-h-60 overflow-y-auto">
            <p>{card.note?.summary ?? t('update.latest')}</p>
            {card.note && <NovedadPoints items={card.note.items} />}
          </div>
        )}
        {state.notice === 'error' && headline !== 'updated' && <p>{t('update.error_hint')}</p>}
        {card.stepFailed && (
          <p role="alert" className="text-bad">
            {t('update.step_failed')}
          </p>
        )}
      </div>
      <UpdateFooter headline={headline} card={card} />
    </section>
  )
}
