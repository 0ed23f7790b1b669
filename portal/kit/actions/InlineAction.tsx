import { focusSectionOnUnmount } from '#base/lostFocus.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

type Props = { onClick: () => unknown; children?: string }

/**
 * A text button at the end of a sentence, usually of an error message. By default, its label is "Try again". A space
 * separates it from the sentence, because a margin would indent the button when it wraps to the next line.
 */
export function InlineAction({ onClick, children }: Props) {
  const t = useTexts(commonTexts)
  return (
    <>
      {' '}
      <button
        ref={focusSectionOnUnmount}
        type="button"
        onClick={() => onClick()}
        className="touch-target rounded-sm text-left font-semibold underline"
      >
        {children ?? t('c.volver_intentar')}
      </button>
    </>
  )
}
