import { IconButton } from '#core/ui/Button.tsx'
import { MicrophoneIcon } from '#locale/brivokUiIcons.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'

export function DictationButton({ listening, onClick }: { listening: boolean; onClick: () => void }) {
  const t = useTexts(composerTexts)
  const label = t(listening ? 'composer.stop_dict' : 'composer.dictar')
  return (
    <>
      <IconButton
        label={label}
        title={label}
        aria-pressed={listening}
        onClick={() => onClick()}
        className="stays-at-rest rounded-full @max-sm:in-data-resting:order-2 aria-pressed:bg-bad-soft"
      >
        {listening ? (
          <span className="voice-bars">
            <i />
            <i />
            <i />
            <i />
          </span>
        ) : (
          <MicrophoneIcon />
        )}
      </IconButton>
      {listening && <span className="px-1 text-bad text-caption @max-lg:sr-only">{t('composer.listening_label')}</span>}
    </>
  )
}
