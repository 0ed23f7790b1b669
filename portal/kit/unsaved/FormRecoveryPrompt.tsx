import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { InlineAction } from '../actions/InlineAction.tsx'
import { Warning } from '../actions/Warning.tsx'
import { restoreOrDiscardForms, useFormRecoveries } from './formRecovery.ts'

/**
 * Asks the user whether to restore unsaved text after an interruption. Each modal has a prompt of its own, because
 * nothing behind a modal can be clicked.
 */
export function FormRecoveryPrompt({ className }: { className: string }) {
  const t = useTexts(kitTexts)
  if (!useFormRecoveries().length) return null
  return (
    <div className={className}>
      <Warning role="status">
        {t('leave.kept')}
        <InlineAction onClick={() => restoreOrDiscardForms('restore')}>{t('leave.resume')}</InlineAction>
        <InlineAction onClick={() => restoreOrDiscardForms('discard')}>{t('leave.drop')}</InlineAction>
      </Warning>
    </div>
  )
}
