/*
 * The pieces from which question cards are built: a frame, a numbered heading, a grid of option
 * buttons, a free text field and a row for sending. They keep no state; the selection and the text
 * come in as props, and clicks and typing go out through callbacks. Several of them adapt to the
 * surrounding dock, which they recognize by its `data-dock` attribute, so the same card also works
 * outside a dock.
 */
import type { ComponentProps, ReactNode } from 'react'
import { ignoreEarlyClicks } from '#base/ignoreEarlyClicks.ts'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { CheckIcon, HelpIcon } from '#locale/brivokUiIcons.ts'
import { questionTexts } from '#locale/texts/questions.ts'
import { useTexts } from '#locale/translate.ts'
import { NO_FRAME_IN_DOCK } from './Dock.tsx'
import type { OfferedOption, OfferedQuestion } from './offeredQuestion.ts'
import { showHiddenLines } from './showHiddenLines.ts'

/** The box around one or several questions. */
export function QuestionFrame({ children }: { children: ReactNode }) {
  // The ref hands the card's element to `ignoreEarlyClicks` when it is mounted, so this applies to
  // all buttons inside the frame.
  return (
    <Card ref={ignoreEarlyClicks} className={classNames('flex flex-col gap-2.5 p-4', NO_FRAME_IN_DOCK)}>
      {children}
    </Card>
  )
}

/**
 * The circle shows the question's number, or a help icon if `n` is left out, as for a question
 * that stands alone.
 */
export function QuestionHeader({ n, hint, children }: { n?: number; hint?: string; children: ReactNode }) {
  return (
    <div className="flex items-start gap-2.5">
      <span className="figures grid size-6 shrink-0 place-items-center rounded-full bg-accent-soft text-accent text-pill">
        {n ?? <HelpIcon />}
      </span>
      <p className="wrap-anywhere flex min-w-0 flex-wrap items-baseline gap-x-2.5 pt-0.5">
        <span className="font-semibold text-card">{children}</span>
        {hint && <span className="text-caption text-muted">{hint}</span>}
      </p>
    </div>
  )
}

/**
 * Short options stand in two columns on wider screens. If `detail` is true they stay in one
 * column, which leaves room for the explanations.
 */
function OptionGrid({ detail, ...props }: ComponentProps<'fieldset'> & { detail: boolean }) {
  return <fieldset className={classNames('grid min-w-0 gap-2', !detail && 'sm:grid-cols-2')} {...props} />
}

type OptionProps = OfferedOption & { on: boolean; multiple: boolean; enabled: boolean; onClick: () => void }

/**
 * Works as a toggle button: `aria-pressed` tells the state to screen readers, and the square or
 * round box shows whether several options can be chosen.
 */
export function OptionButton({ texto, detalle, on, multiple, enabled, onClick }: OptionProps) {
  return (
    <button
      type="button"
      aria-pressed={on}
      disabled={!enabled}
      onClick={({ currentTarget }) => {
        // The last child is the span with the option's text. The second argument is the dock's
        // direct child `div` around the button, which is the scrolling body in `QuestionDock`;
        // outside a dock it is null.
        const isHidden = showHiddenLines(currentTarget.lastElementChild, currentTarget.closest('[data-dock] > div'))
        // A click on an option with hidden text doesn't choose it yet, so the user has to click
        // again.
        if (!isHidden) onClick()
      }}
      className={classNames(
        'flex min-h-11 items-start gap-2.5 rounded-control border px-3 py-2.75 text-left transition-colors',
        on ? 'border-accent/45 bg-accent-soft' : 'not-disabled:hover:bg-soft disabled:opacity-45',
      )}
    >
      <span
        className={classNames(
          'mt-0.5 grid size-4 shrink-0 place-items-center border-[1.5px]',
          multiple ? 'rounded-sm' : 'rounded-full',
          on ? 'border-accent bg-accent text-accent-foreground' : 'border-quiet/70',
        )}
      >
        {on && <CheckIcon className="size-2.5" strokeWidth={3.5} />}
      </span>
      <span className="wrap-anywhere min-w-0">
        {texto} {detalle && <span className="block text-muted text-note">{detalle}</span>}
      </span>
    </button>
  )
}

type OptionsProps = {
  n?: number
  question: OfferedQuestion
  /**
   * Holds the texts of the chosen options. The text is an option's only identity here, also for
   * React's key, so it must be unique within a question.
   */
  selected: string[]
  enabled: boolean
  onToggle: (texto: string) => void
}

/** A question with its options. */
export function QuestionOptions({ n, question, selected, enabled, onToggle }: OptionsProps) {
  const t = useTexts(questionTexts)
  const { pregunta, multiple, opciones } = question
  // A single option with a `detalle` puts the whole grid in one column.
  return (
    <>
      <QuestionHeader n={n} hint={t(multiple ? 'ask.varias' : 'ask.una')}>
        {pregunta}
      </QuestionHeader>
      <OptionGrid aria-label={pregunta} detail={opciones.some(({ detalle }) => detalle)}>
        {opciones.map((option) => (
          <OptionButton
            key={option.texto}
            {...option}
            on={selected.includes(option.texto)}
            multiple={multiple}
            enabled={enabled}
            onClick={() => onToggle(option.texto)}
          />
        ))}
      </OptionGrid>
    </>
  )
}

type FreeAnswerProps = { pregunta: string; value: string; onChange: (value: string) => void; onEnter: () => void }

/**
 * Enter submits, except while an input method is composing a character, where the same key only
 * confirms the composition. The question is part of the accessible name because several of these
 * fields can share one placeholder.
 */
export function FreeAnswer({ pregunta, value, onChange, onEnter }: FreeAnswerProps) {
  const placeholder = useTexts(questionTexts)('q.otra')
  return (
    <TextInput
      className="max-md:h-11"
      aria-label={`${pregunta}: ${placeholder}`}
      placeholder={placeholder}
      value={value}
      onChange={onChange}
      onKeyDown={({ key, nativeEvent }) => key === 'Enter' && !nativeEvent.isComposing && onEnter()}
    />
  )
}

/** The row with the send button. It stays visible when the dock scrolls. */
export function SendRow({ children }: { children: ReactNode }) {
  // In the dock, the negative margins cancel the padding of 4 that `QuestionDock` puts at the
  // sides and the bottom, so the row reaches the edges. Change both together. Outside a dock the
  // row isn't sticky and `bottom-0` has no effect.
  return (
    <div
      data-send-row=""
      className="bottom-0 flex flex-wrap items-center gap-x-3 gap-y-1 bg-surface pt-1 text-muted text-note in-data-dock:sticky in-data-dock:-mx-4 in-data-dock:mt-1 in-data-dock:-mb-4 in-data-dock:border-t in-data-dock:px-4 in-data-dock:py-2.5"
    >
      {children}
    </div>
  )
}
