import { useState } from 'react'
import { toggleItem } from '#base/values.ts'
import { Button } from '#core/ui/Button.tsx'
import { ArrowUpIcon, CheckIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { questionTexts } from '#locale/texts/questions.ts'
import { useTexts } from '#locale/translate.ts'
import type { ToolResult } from '../results/toolResult.ts'
import { joinChoices } from './joinChoices.ts'
import { collectAnswers, findChosenOptions, parseQuestion } from './offeredQuestion.ts'
import { FreeAnswer, QuestionFrame, QuestionOptions, SendRow } from './QuestionParts.tsx'
import type { QuestionChoice } from './questionChoice.ts'

/** A single question. If only one option can be chosen, a click on it sends the answer. */
export function SingleQuestionCard({ r, choice }: { r: ToolResult; choice: QuestionChoice }) {
  const t = useTexts(commonTexts, questionTexts)
  const [chosen, setChosen] = useState<string[]>([])
  const [typed, setTyped] = useState('')
  const question = parseQuestion(r)
  const { active, answer, onChoose } = choice
  const enabled = active && !answer
  const selected = answer ? findChosenOptions(answer, question) : chosen
  const answers = collectAnswers(chosen, typed)

  function send() {
    if (answers.length) onChoose(joinChoices(answers))
  }

  return (
    <QuestionFrame>
      <QuestionOptions
        question={question}
        selected={selected}
        enabled={enabled}
        onToggle={(texto) => (question.multiple ? setChosen(toggleItem(chosen, texto)) : onChoose(texto))}
      />
      {enabled && question.otra && (
        <div className="flex items-center gap-2">
          <FreeAnswer pregunta={question.pregunta} value={typed} onChange={setTyped} onEnter={send} />
          {!question.multiple && (
            <Button
              variant="dark"
              aria-label={t('c.enviar')}
              disabled={!answers.length}
              onClick={send}
              className="w-9 rounded-full px-0"
            >
              <ArrowUpIcon />
            </Button>
          )}
        </div>
      )}
      {enabled && question.multiple && (
        <SendRow>
          <Button variant="dark" disabled={!answers.length} onClick={send}>
            <CheckIcon />
            {t('c.listo')}
            {answers.length > 0 && ` (${answers.length})`}
          </Button>
        </SendRow>
      )}
      {answer && !selected.length && (
        <p className="wrap-anywhere text-compact text-muted">
          {t('ask.answered')}: {answer}
        </p>
      )}
    </QuestionFrame>
  )
}
