/*
 * Shows the turn map over a scrollable box with 100 questions. Only the questions are drawn, each
 * as tall as the box, so the browser test can work out scroll positions from a question's number.
 */
import { useRef } from 'react'
import { finishedAnswer, textPart, toolStep, userMessage } from '../messages.fixture.ts'
import { turnAnchorId } from '../turns/turnAnchor.ts'
import { TurnMap } from './TurnMap.tsx'

/**
 * Indexes 0, 7, 14 and so on get a PDF step instead of a text, so their ticks carry the artifact
 * mark.
 */
const messages = Array.from({ length: 100 }, (_, index) => [
  userMessage(`¿Cuánto vendimos el día ${index + 1}?`),
  finishedAnswer(index % 7 ? textPart('Poco.') : toolStep('generar_pdf')),
]).flat()

export function HundredRequests() {
  const box = useRef<HTMLDivElement>(null)
  return (
    <div className="relative rounded-card bg-sheet">
      <div ref={box} data-testid="transcript" className="h-100 overflow-y-auto">
        {messages
          .filter((message) => message.role === 'user')
          .map(({ id, text }) => (
            <p key={id} id={turnAnchorId(id)} className="h-100 p-4">
              {text}
            </p>
          ))}
      </div>
      <TurnMap box={box} messages={messages} />
    </div>
  )
}
