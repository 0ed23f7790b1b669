/*
 * Shows several questions as one form and sends all answers as a single message. The user's
 * choices and typed texts live in one record of drafts, and each render derives from it the
 * entries that hold a question, its draft and its joined answer. Option clicks and typing write
 * back to the record. Once the choice is inactive or has an answer, the inputs are disabled or
 * removed and the selection is read from that answer instead.
 */
import { useState } from 'react'
import { toggleItem } from '#base/values.ts'
import { Button } from '#core/ui/Button.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { questionTexts } from '#locale/texts/questions.ts'
import { useTexts } from '#locale/translate.ts'
import { joinChoices } from './joinChoices.ts'
import { collectAnswers, findAnswerTo, findChosenOptions, parseQuestion } from './offeredQuestion.ts'
import { FreeAnswer, QuestionFrame, QuestionOptions, SendRow } from './QuestionParts.tsx'
import type { QuestionChoice } from './questionChoice.ts'

type AnswerDraft = { chosen: string[]; typed: string }

/** Several questions, answered together in one message. */
export function QuestionCard({ preguntas, choice }: { preguntas: unknown[]; choice: QuestionChoice }) {
  const t = useTexts(questionTexts)
  // Keyed by the question's position, and filled only when the user touches a question. The order
  // of `preguntas` must therefore stay the same while the card is mounted.
  const [drafts, setDrafts] = useState<Record<number, AnswerDraft>>({})
  const answerable = choice.active && !choice.answer
  const entries = preguntas.map(parseQuestion).map((question, index) => {
    const { chosen = [], typed = '' } = drafts[index] ?? {}
    // Carries over the fields that aren't being changed, so typing a text doesn't clear the chosen
    // options, and the other way round.
    const change = (fields: Partial<AnswerDraft>) => setDrafts({ ...drafts, [index]: { chosen, typed, ...fields } })
    // With a single choice, clicking Junio while Mayo is chosen gives ['Junio']. A click on the
    // option that is already chosen goes through `toggleItem` instead, as all clicks do when
    // several choices are allowed.
    const toggleOption = (texto: string) =>
      change({ chosen: question.multiple || chosen.includes(texto) ? toggleItem(chosen, texto) : [texto] })
    return { question, chosen, typed, change, toggleOption, answer: joinChoices(collectAnswers(chosen, typed)) }
  })
  // One question without an answer is enough to block sending, and a typed text counts as well as
  // an option.
  const complete = entries.every(({ answer }) => answer)

  function send() {
    // Enter in a text field calls this too and bypasses the disabled button, so the check is
    // repeated here. Each question becomes one line, as in "¿Qué mes?: Mayo".
    if (complete) choice.onChoose(entries.map(({ question, answer }) => `${question.pregunta}: ${answer}`).join('\n'))
  }

  return (
    <QuestionFrame>
      <ol className="flex flex-col gap-5">
        {entries.map(({ question, chosen, typed, change, toggleOption }, index) => (
          <li key={index} className="flex flex-col gap-2">
            <QuestionOptions
              n={index + 1}
              question={question}
              selected={answerable ? chosen : findChosenOptions(findAnswerTo(question, choice.answer), question)}
              enabled={answerable}
              onToggle={toggleOption}
            />
            {answerable && question.otra && (
              <FreeAnswer
                pregunta={question.pregunta}
                value={typed}
                onChange={(value) => change({ typed: value })}
                onEnter={send}
              />
            )}
          </li>
        ))}
      </ol>
      {answerable && (
        <SendRow>
          <Button variant="dark" disabled={!complete} onClick={send}>
            <CheckIcon />
            {t('q.enviar')}
          </Button>
          {!complete && t('q.faltan')}
        </SendRow>
      )}
    </QuestionFrame>
  )
}
