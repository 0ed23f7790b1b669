import { CopiedStatus } from '#kit/actions/CopiedStatus.tsx'
import { useCopy } from '#kit/actions/useCopy.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { isLightColour } from './colourCodes.ts'

export function ColourChip({ hex }: { hex: string }) {
  const t = useTexts(chatTexts, commonTexts)
  const { copied, copy } = useCopy()
  return (
    <>
      <button
        type="button"
        title={hex}
        aria-label={`${t('chat.color_copy')} ${hex}`}
        onClick={() => copy(hex)}
        className="mx-0.5 inline-grid size-4.5 place-items-center rounded-[5px] align-text-bottom ring-1 ring-ink/15 ring-inset"
        style={{ backgroundColor: hex, color: isLightColour(hex) ? '#141416' : '#ffffff' }}
      >
        {copied && <CheckIcon className="size-3" strokeWidth={3} />}
      </button>
      {copied && <CopiedStatus>{t('c.copiado')}</CopiedStatus>}
    </>
  )
}
