/*
 * Renders a button that opens a list of options, with a search box if needed, while taking the
 * same children as a native select. `parseOptions` turns the children into data, and
 * `useSelectList` tracks the open state, search text and active option. A choice comes back
 * through `onChosen`, which updates the select's own value and tells the parent. If there is a
 * name or the field is required, a visually hidden input carries the value into the surrounding
 * form and its validation.
 */
import { type ComponentProps, type ReactNode, useId, useMemo, useRef, useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ChevronDownIcon, SearchIcon } from '#locale/brivokUiIcons.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import { useFieldProps } from './Field.tsx'
import { FieldPopup } from './FieldPopup.tsx'
import { createFieldChangeEvent, type FieldChange } from './fieldChange.ts'
import { optionId, SelectList } from './SelectList.tsx'
import { parseOptions } from './selectOptions.ts'
import { useSelectList } from './useSelectList.ts'

/**
 * Disabled and empty options count too: ten options get a search box, nine without a barcode do
 * not.
 */
const MIN_OPTIONS_FOR_SEARCH = 10

type Props = Pick<ComponentProps<'button'>, 'id' | 'title' | 'aria-label' | 'aria-labelledby' | 'disabled' | 'name'> & {
  /** `option` and `optgroup` elements, as in a native select. */
  children: ReactNode
  value?: string | number | null
  defaultValue?: string | number
  /**
   * `event.target` holds just `name` and `value`. The value is a string even if the option has a
   * number: `value={1}` arrives as '1'.
   */
  onChange?: (event: FieldChange) => void
  required?: boolean
  /**
   * True while the choice is being saved. The select then does not open. Unlike `disabled`, this keeps the focus on the
   * select.
   */
  busy?: boolean
  /** Replaces the default class `field`. Include that class to change only the size, as in `field h-8`. */
  className?: string
  icon?: ReactNode
  placeholder?: string
  /**
   * Whether there is a search box. By default, there is one if the select has ten or more options, or an option with a
   * barcode.
   */
  searchable?: boolean
}

export function Select(props: Props) {
  const {
    children,
    value,
    defaultValue,
    onChange,
    required,
    busy,
    name,
    className,
    icon,
    placeholder,
    searchable: searchableProp,
    ...button
  } = useFieldProps(props)
  const t = useTexts(viewTexts)
  const [ownId, listId] = [useId(), useId()]
  const searchBox = useRef<HTMLInputElement>(null)
  // Typing a search or moving through the list renders this component again with the same
  // `children`, so the options are not parsed each time.
  const options = useMemo(() => parseOptions(children), [children])
  // Read on the first render only. Without a default, the first option is selected, as in a native
  // select; without options, the value is ''.
  const [ownValue, setOwnValue] = useState(String(defaultValue ?? options[0]?.value ?? ''))
  // Undefined means that the select keeps its own value. Null is a value from the parent and
  // stands for the empty choice, so it becomes ''.
  const current = value === undefined ? ownValue : String(value ?? '')
  // With `??`, an explicit `false` still wins for a long list.
  const searchable =
    searchableProp ?? (options.length >= MIN_OPTIONS_FOR_SEARCH || options.some(({ barcode }) => barcode))
  const list = useSelectList({
    options,
    value: current,
    searchable,
    // The own value is updated even if the parent controls the select, where `current` ignores it.
    // Choosing the current option again does not call `onChange`.
    onChosen(chosen) {
      setOwnValue(chosen)
      if (chosen !== current) onChange?.(createFieldChangeEvent(chosen, name))
    },
  })

  const selected = options.find((option) => option.value === current)
  // Affects only what the button shows: if no option matches and there is no placeholder, the
  // first option is displayed, but `current` stays unchanged.
  const displayed = selected ?? (placeholder ? undefined : options[0])
  // A select that becomes disabled while its list is open hides the list at once.
  const isOpen = list.isOpen && !button.disabled
  const triggerId = button.id ?? ownId
  // Shared by the button and the search box, because either may have the focus while the list is
  // open. The focus never moves to an option, so `aria-activedescendant` names the active one. It
  // is left out if the search has no match, or it would point to a missing element.
  const keyboardProps = {
    onKeyDown: busy ? undefined : list.onKeyDown,
    'aria-controls': isOpen ? listId : undefined,
    'aria-activedescendant': isOpen && list.matches[list.activeIndex] ? optionId(listId, list.activeIndex) : undefined,
  }

  // `busy` stops a click from opening the list, but an open list can still be closed. The hidden
  // input has an empty `onChange` because React warns about a `value` without a handler. It is
  // disabled together with the button, so that the form then skips its value.
  return (
    <>
      <button
        {...button}
        {...keyboardProps}
        ref={list.trigger}
        id={triggerId}
        type="button"
        role="combobox"
        aria-haspopup="listbox"
        aria-expanded={isOpen}
        aria-required={required}
        aria-disabled={busy || undefined}
        onClick={() => (isOpen ? list.close(true) : busy || list.open())}
        className={classNames('touch-target inline-flex min-w-0 items-center gap-2 text-left', className ?? 'field')}
      >
        {icon}
        <span className={classNames('flex-1 truncate', !displayed && 'text-muted')}>
          {displayed?.mainLabel ?? placeholder}
        </span>
        {displayed?.badge && <Pill className="h-5 px-1.75">{displayed.badge}</Pill>}
        <ChevronDownIcon className={classNames('size-3.5 text-muted transition-transform', isOpen && 'rotate-180')} />
      </button>
      {(name || required) && (
        // Hide this input with CSS. Forms do not validate inputs that are read-only or of the type "hidden".
        <input
          aria-hidden="true"
          tabIndex={-1}
          name={name}
          value={current}
          required={required}
          disabled={button.disabled}
          onChange={() => {}}
          className="sr-only"
        />
      )}
      {isOpen && (
        <FieldPopup
          anchor={list.trigger}
          onClose={list.close}
          role="presentation"
          onOpenAutoFocus={(event) => {
            // Stops the popup from placing the focus itself. The focus goes to the search box, or
            // stays on the trigger if there is none, so that the key handler keeps receiving keys.
            // `preventScroll` keeps the page from jumping.
            event.preventDefault()
            ;(searchBox.current ?? list.trigger.current)?.focus({ preventScroll: true })
          }}
          className="flex w-[min(max(var(--radix-popover-trigger-width),200px),360px,100vw-24px)] flex-col"
        >
          {searchable && (
            <label className="flex h-11 shrink-0 items-center gap-2 border-b px-4 text-compact">
              <SearchIcon className="text-muted" />
              <input
                {...keyboardProps}
                ref={searchBox}
                type="search"
                aria-label={t('kit.search')}
                placeholder={t('kit.search')}
                value={list.search}
                onChange={(event) => {
                  // React passes events up the component tree, so an `onChange` on a surrounding
                  // form would otherwise take the search text for a changed field.
                  event.stopPropagation()
                  list.searchFor(event.target.value)
                }}
                className="w-full min-w-0 outline-none [&::-webkit-search-cancel-button]:hidden"
              />
            </label>
          )}
          <SelectList
            id={listId}
            label={button['aria-label']}
            labelledBy={button['aria-label'] ? undefined : (button['aria-labelledby'] ?? triggerId)}
            options={list.matches}
            selected={selected}
            activeIndex={list.activeIndex}
            onActivate={list.setActiveIndex}
            onChoose={list.choose}
          />
        </FieldPopup>
      )}
    </>
  )
}
