import { type ReactNode, type Ref, useLayoutEffect, useRef } from 'react'
import { keepSelectedVisible } from '#kit/lists/keepSelectedVisible.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { formatNumber } from '#locale/formatNumbers.ts'

type Props<Value> = {
  label: string
  chips: Array<{ value: Value; label: ReactNode; count?: number }>
  value: Value | undefined
  onChange: (value: Value) => void
  ref?: Ref<HTMLFieldSetElement>
}

/** A row of filter buttons, of which at most one is selected. It scrolls sideways if it does not fit. */
export function FilterChips<Value extends string>({ label, chips, value, onChange, ref }: Props<Value>) {
  const strip = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => shadeScrollEdges(strip.current), [])
  // Scroll to the selected chip, because another control, such as a tile, may have selected a chip that is out of view.
  useLayoutEffect(
    () => keepSelectedVisible(strip.current, strip.current?.querySelector<HTMLElement>('[aria-pressed=true]')),
    [value],
  )

  return (
    <fieldset ref={ref} aria-label={label} className="min-w-0">
      <div
        ref={strip}
        className="control-strip relative flex gap-0.5 overflow-x-auto pointer-coarse:-my-1.75 pointer-coarse:py-1.75"
      >
        {chips.map(({ count, ...chip }) => (
          <button
            key={chip.value}
            type="button"
            aria-pressed={chip.value === value}
            onClick={() => onChange(chip.value)}
            className="touch-target flex h-7.5 shrink-0 items-center gap-1.5 rounded-full px-2.25 text-compact text-muted -outline-offset-2 transition-colors not-aria-pressed:hover:bg-hover not-aria-pressed:hover:text-ink aria-pressed:bg-accent-soft aria-pressed:font-semibold aria-pressed:text-accent print:not-aria-pressed:hidden"
          >
            {chip.label} {count !== undefined && <span className="figures text-caption">{formatNumber(count)}</span>}
          </button>
        ))}
      </div>
    </fieldset>
  )
}
