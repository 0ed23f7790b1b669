/*
 * Groups related controls in a `fieldset` whose `legend` names them for assistive technology, with
 * an optional hint below.
 */
import type { ReactNode } from 'react'

/**
 * The line on top belongs to an outer `div`, because browsers draw a `legend` into its fieldset's
 * own border.
 */
export function AccessSection({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) {
  return (
    <div className="border-line border-t py-3.5">
      <fieldset className="flex min-w-0 flex-col gap-2">
        <legend className="mb-2 font-semibold text-compact">{title}</legend>
        {children}
        {hint && <p className="text-caption text-muted">{hint}</p>}
      </fieldset>
    </div>
  )
}
