import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { Warning } from '../actions/Warning.tsx'
import { WayOut } from '../actions/WayOut.tsx'
import { answerTypingOffers, useTypingOffers } from './keptTyping.ts'

/** Asks about what an interruption has left unsaved. A modal has its own, since nothing below it can be pressed. */
export function TypingOffer({ className }: { className: string }) {
  const t = useTexts(kitTexts)
  if (!useTypingOffers().length) return null
  return (
    <div className={className}>
      <Warning role="status">
        {t('leave.kept')}
        <WayOut onClick={() => answerTypingOffers('take')}>{t('leave.resume')}</WayOut>
        <WayOut onClick={() => answerTypingOffers('drop')}>{t('leave.drop')}</WayOut>
      </Warning>
    </div>
  )
}
