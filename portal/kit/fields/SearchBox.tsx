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

/** The search of a toolbar. Escape and its own button empty it. */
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
        // The browser does so too, but not in a dialog, which has to keep this key from closing it.
        onKeyDown={({ key }) => key === 'Escape' && value && clear()}
        className="-mr-8 not-placeholder-shown:mr-0 h-full w-full min-w-0 text-ellipsis outline-none [&::-webkit-search-cancel-button]:hidden"
      />
      {/* Always there, under the end of an empty field: put in with the first letter, it would hold that letter back. */}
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
