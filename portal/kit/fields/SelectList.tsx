import { Fragment, useEffect } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import type { SelectOption } from './selectOptions.ts'
import { useWindowedOptions } from './useWindowedOptions.ts'

export const optionId = (listId: string, index: number) => `${listId}-${index}`

type Props = {
  id: string
  label?: string
  labelledBy?: string
  options: SelectOption[]
  selected?: SelectOption
  activeIndex: number
  onActivate: (index: number) => void
  onChoose: (option: SelectOption) => void
}

export function SelectList({ id, label, labelledBy, options, selected, activeIndex, onActivate, onChoose }: Props) {
  const t = useTexts(viewTexts)
  const { rendered, onScroll } = useWindowedOptions(options, activeIndex)

  useEffect(() => {
    // Wait for the next animation frame: a list that has just opened has no position and height yet.
    const frame = requestAnimationFrame(() =>
      document.getElementById(optionId(id, activeIndex))?.scrollIntoView({ block: 'nearest' }),
    )
    return () => cancelAnimationFrame(frame)
  }, [id, activeIndex])

  if (!options.length) {
    return (
      <p id={id} role="status" className="px-4 py-3.5 text-compact text-muted">
        <span ref={announceToScreenReaders}>{t('kit.no_matches')}</span>
      </p>
    )
  }
  return (
    <div
      id={id}
      role="listbox"
      tabIndex={-1}
      aria-label={label}
      aria-labelledby={labelledBy}
      onMouseDown={(event) => event.preventDefault()}
      onScroll={onScroll}
      className="max-h-66 min-h-0 scroll-py-1.5 overflow-y-auto overscroll-contain p-1.5"
    >
      {rendered.map(({ option, index }) => (
        <Fragment key={index}>
          {option.group && option.group !== options[index - 1]?.group && (
            <div role="presentation" className="px-2.5 pt-2 pb-1 text-muted text-pill uppercase tracking-wide">
              {option.group}
            </div>
          )}
          <button
            id={optionId(id, index)}
            type="button"
            role="option"
            tabIndex={-1}
            aria-selected={option === selected}
            aria-posinset={index + 1}
            aria-setsize={options.length}
            disabled={option.disabled}
            onMouseMove={() => option.disabled || onActivate(index)}
            onClick={() => onChoose(option)}
            data-highlighted={index === activeIndex ? '' : undefined}
            className="flex min-h-8.5 pointer-coarse:min-h-11 w-full items-center gap-2 rounded-compact px-2.5 py-1.5 text-left text-compact disabled:opacity-40 aria-selected:font-semibold aria-selected:text-accent data-highlighted:bg-hover"
          >
            <span className="wrap-anywhere min-w-0 flex-1">{option.mainLabel}</span>
            {option.badge && <Pill className="h-5 px-1.75">{option.badge}</Pill>}
            {option === selected && <CheckIcon />}
          </button>
        </Fragment>
      ))}
    </div>
  )
}
