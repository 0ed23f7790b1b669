import { useEffect, useId } from 'react'
import { SpeakerIcon, StopIcon } from '#locale/brivokUiIcons.ts'
import { type Language, uiLocale } from '#locale/language.ts'
import { answerFooterTexts } from '#locale/texts/answerFooter.ts'
import { textsIn } from '#locale/translate.ts'
import { TurnActionButton } from '../turns/TurnActions.tsx'
import { readAloud, stopReadingAloud, useIsReadingAloud } from './readAloud.ts'
import { speechText } from './speechText.ts'

export function ListenButton({ text, l }: { text: string; l: Language }) {
  const t = textsIn(l, answerFooterTexts)
  const readerId = useId()
  const reading = useIsReadingAloud(readerId)
  useEffect(() => () => stopReadingAloud(readerId), [readerId])

  function toggle() {
    if (reading) return stopReadingAloud(readerId)
    const words = speechText(text)
    if (words) void readAloud(readerId, words, uiLocale(l))
  }

  if (!globalThis.speechSynthesis) return null
  return (
    <TurnActionButton
      label={t(reading ? 'listen.stop' : 'listen.start')}
      data-keeps-row={reading || undefined}
      onClick={toggle}
    >
      {reading ? <StopIcon className="text-accent" /> : <SpeakerIcon />}
    </TurnActionButton>
  )
}
