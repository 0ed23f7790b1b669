import { keepPlace } from '#base/lostFocus.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

type Props = { onClick: () => unknown; children?: string }

/**
 * A button at the end of a sentence that tells of a failure. Without words of its own it tries again.
 * A margin would indent it on a line of its own.
 */
export function WayOut({ onClick, children }: Props) {
  const t = useTexts(commonTexts)
  return (
    <>
      {' '}
      <button
        ref={keepPlace}
        type="button"
        onClick={() => onClick()}
        className="touch-target rounded-sm text-left font-semibold underline"
      >
        {children ?? t('c.volver_intentar')}
      </button>
    </>
  )
}
