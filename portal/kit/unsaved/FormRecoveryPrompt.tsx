import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { InlineAction } from '../actions/InlineAction.tsx'
import { Warning } from '../actions/Warning.tsx'
import { answerFormRecoveries, useFormRecoveries } from './formRecovery.ts'

/** Asks about what an interruption has left unsaved. A modal has its own, since nothing below it can be pressed. */
export function FormRecoveryPrompt({ className }: { className: string }) {
  const t = useTexts(kitTexts)
  if (!useFormRecoveries().length) return null
  return (
    <div className={className}>
      <Warning role="status">
        {t('leave.kept')}
        <InlineAction onClick={() => answerFormRecoveries('restore')}>{t('leave.resume')}</InlineAction>
        <InlineAction onClick={() => answerFormRecoveries('discard')}>{t('leave.drop')}</InlineAction>
      </Warning>
    </div>
  )
}
