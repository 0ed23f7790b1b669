// The notices, key hints and animations of the composer.
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, CloseIcon, PaperClipIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import './composer.css'

/** A light that runs along the card's border while an answer is being written. */
export function StarOrbit() {
  return (
    <div aria-hidden="true" className="star-orbit animate-fade-in">
      <div>
        <div />
      </div>
    </div>
  )
}

/** Shows the keyboard hints. Hides a hint that does not fit, instead of cutting it off. */
export function KeyHint({ text }: { text: string }) {
  const [first, second] = text.split(' · ')
  return (
    <p className="flex h-4 flex-wrap justify-end overflow-hidden whitespace-pre before:h-4 max-sm:hidden">
      <span>{first}</span>
      <span>{` · ${second}`}</span>
    </p>
  )
}

export function FileDropOverlay() {
  const t = useTexts(composerTexts)
  return (
    <p className="pointer-events-none absolute inset-1.5 z-1 flex animate-fade-in items-center justify-center gap-2 rounded-[18px] border border-accent/50 border-dashed bg-accent-soft font-semibold text-accent">
      <PaperClipIcon />
      {t('composer.drop')}
    </p>
  )
}

export function NoticeLine({ text, failure, onDismiss }: { text: string; failure?: boolean; onDismiss?: () => void }) {
  const t = useTexts(commonTexts)
  if (!text) return null
  return (
    <div
      role={failure ? 'alert' : 'status'}
      className={classNames(
        'mt-2.5 flex animate-fade-in items-start gap-2 rounded-control px-2.5 py-2 text-note',
        failure ? 'bg-bad-soft text-bad' : 'bg-warn-soft text-warn',
      )}
    >
      <AlertCircleIcon className="mt-px" />
      <p ref={failure ? undefined : announceToScreenReaders} className="wrap-anywhere max-h-28 flex-1 overflow-y-auto">
        {text}
      </p>
      {onDismiss && (
        <IconButton
          label={t('c.cerrar')}
          onClick={onDismiss}
          className="-my-0.75 -mr-1 size-6 text-current [&_svg]:size-3.5"
        >
          <CloseIcon />
        </IconButton>
      )}
    </div>
  )
}
