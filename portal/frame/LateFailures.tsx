import { useEffect } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { forgetFailure, forgetFailures, useLateFailures } from '#kit/actions/lateFailures.ts'
import { Warning } from '#kit/actions/Warning.tsx'
import { WayOut } from '#kit/actions/WayOut.tsx'
import { answerTypingOffers, useTypingOffers } from '#kit/fields/keptTyping.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'

/** What failed after its screen was left, and what an interruption has left unsaved, above whatever screen there is now. */
export function LateFailures() {
  const t = useTexts(kitTexts)
  const failures = useLateFailures()
  const offers = useTypingOffers()
  // They must not wait for the next user.
  useEffect(() => forgetFailures, [])
  return (
    <div className="fixed inset-x-3 bottom-3 z-popup mx-auto grid max-w-140 gap-2 empty:hidden print:hidden">
      {failures.map((failure) => (
        <ActionLine
          key={`${failure.screen} ${failure.error}`}
          error={failure.screen ? `${failure.screen}: ${failure.error}` : failure.error}
          dismiss={() => forgetFailure(failure)}
          className="shadow-float"
        />
      ))}
      {offers.length > 0 && (
        <div className="rounded-control shadow-float">
          <Warning role="status">
            {t('leave.kept')}
            <WayOut onClick={() => answerTypingOffers('take')}>{t('leave.resume')}</WayOut>
            <WayOut onClick={() => answerTypingOffers('drop')}>{t('leave.drop')}</WayOut>
          </Warning>
        </div>
      )}
    </div>
  )
}
