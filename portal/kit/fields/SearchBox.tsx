import { type Ref, useImperativeHandle, useRef } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { CloseIcon, SearchIcon } from '#locale/brivokUiIcons.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'

type Props = {
  value: string
  onChange: (text: string) => void
  label: string
  placeholder?: string
  clearLabel?: string
  className?: string
  autoFocus?: boolean
  ref?: Ref<HTMLInputElement>
}

/** The search field of a toolbar. Escape and the clear button empty it. */
export function SearchBox({
  value,
  onChange,
  label,
  placeholder = label,
  clearLabel,
  className,
  autoFocus,
  ref,
}: Props) {
  const t = useTexts(kitTexts)
  const input = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => input.current as HTMLInputElement)

  function clear() {
    onChange('')
    input.current?.focus()
  }

  return (
    <div
      className={classNames('field flex h-8 items-center gap-2 rounded-compact pr-1 pl-2.5 text-compact', className)}
    >
      <SearchIcon className="text-muted" />
      <input
        ref={input}
        // biome-ignore lint/a11y/noAutofocus: a form may begin with its search
        autoFocus={autoFocus}
        type="search"
        autoComplete="off"
        aria-label={label}
        placeholder={placeholder}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        // Browsers clear a search field on Escape, but not inside our dialogs, which cancel the key event to stay open.
        onKeyDown={({ key }) => key === 'Escape' && value && clear()}
        className="-mr-8 not-placeholder-shown:mr-0 h-full w-full min-w-0 text-ellipsis outline-none [&::-webkit-search-cancel-button]:hidden"
      />
      {/* Render the button even while it is hidden. Inserting it when the user types the first letter would delay
          that letter. */}
      <IconButton
        label={clearLabel ?? t('kit.clear_search')}
        onClick={clear}
        className={classNames('size-6 [&_svg]:size-3.5', !value && 'invisible')}
      >
        <CloseIcon />
      </IconButton>
    </div>
  )
}
