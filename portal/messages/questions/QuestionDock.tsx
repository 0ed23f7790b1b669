/*
 * Shows the agent's unanswered question in a foldable dock and sends the user's choice.
 * `QuestionDock` looks for an open question when no answer is streaming and remembers the latest
 * one found. `OpenQuestion` draws it, passes the answer to `onChoose`, and blocks the card while
 * sending. The remembered question stays mounted but hidden when it is no longer open, which keeps
 * the drafts inside the card alive.
 */
import { Activity, useId, useState } from 'react'
import { findUnansweredStep } from '#conversations/findUnansweredStep.ts'
import type { ChatMessage, ToolPart } from '#conversations/messageTypes.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { questionTexts } from '#locale/texts/questions.ts'
import { useTexts } from '#locale/translate.ts'
import { Dock, DockHeader } from './Dock.tsx'
import { countQuestions, offersOptions, QuestionPrompt } from './QuestionPrompt.tsx'
import type { QuestionChoice } from './questionChoice.ts'

type Props = { messages: ChatMessage[]; streaming: boolean; onChoose: QuestionChoice['onChoose'] }

/**
 * A step counts as a question only if `offersOptions` accepts it, the same test that
 * `countQuestions` uses.
 */
const findOpenQuestion = (messages: ChatMessage[]) => findUnansweredStep(messages, offersOptions)

function OpenQuestion({ part, onChoose }: { part: ToolPart } & Pick<Props, 'onChoose'>) {
  const t = useTexts(questionTexts)
  const bodyId = useId()
  const [open, setOpen] = useState(true)
  const { run, busy, error } = useAction()
  const count = countQuestions(part)
  // The question is inactive while this runs, so a second answer cannot be started from the card.
  // A failure shows up in the `ActionLine` below the folding body, so it is visible even when the
  // dock is folded.
  const send = (text: string) => run(async () => onChoose(text), { fallback: t('ask.not_sent') })
  // A step can pass `offersOptions` and still contain nothing to show. This return has to come
  // after the hooks, which React needs in the same order on each render.
  if (!count) return null
  return (
    <Dock role="group" aria-label={t('ask.dock')}>
      <DockHeader
        title={t(count > 1 ? 'ask.dock_several' : 'ask.dock_one')}
        subtitle={!open && t('ask.waiting')}
        fold={{ open, bodyId, onToggle: () => setOpen(!open) }}
      >
        <Pill className="figures">{count}</Pill>
      </DockHeader>
      <div
        id={bodyId}
        hidden={!open}
        className="max-h-[40dvh] scroll-pb-16 overflow-y-auto overscroll-contain border-t px-4 pt-3.5 sm:max-h-[min(48dvh,440px)]"
      >
        <div className="pb-4">
          <QuestionPrompt part={part} choice={{ active: !busy, onChoose: send }} />
        </div>
      </div>
      <ActionLine error={error} className="mx-4 mb-4" />
    </Dock>
  )
}

export function QuestionDock({ messages, streaming, onChoose }: Props) {
  // False while an answer is streaming, which hides the dock without forgetting the question.
  const open = !streaming && findOpenQuestion(messages)
  // While the answer is being sent, hide the question, but keep it mounted. If the server rejects the answer, the
  // question reappears with the user's choices.
  const [question, setQuestion] = useState<ReturnType<typeof findOpenQuestion>>()
  // Setting state during render makes React render again at once with the new question. The
  // comparison stops the repetition: after the update both parts are the same object.
  if (open && open.part !== question?.part) setQuestion(open)
  if (!question) return null
  // The key decides what happens to drafts. A new part object with the same key updates the
  // mounted question, while another key starts a fresh one.
  return (
    <Activity mode={open ? 'visible' : 'hidden'}>
      <OpenQuestion key={question.key} part={question.part} onChoose={onChoose} />
    </Activity>
  )
}
