import type { ComponentProps } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'

/** Something the user should know before continuing, with an optional list of `points`. For errors use `ActionLine`. */
export function Warning({ points, children, ...box }: ComponentProps<'div'> & { points?: string[] }) {
  return (
    <div {...box} className="wrap-anywhere rounded-control bg-warn-soft px-3 py-2 text-compact text-warn">
      <div ref={box.role === 'status' ? announceToScreenReaders : undefined}>
        {children}
        {points && (
          <ul className="mt-1 max-h-38 list-disc overflow-y-auto pl-4.5 print:max-h-none">
            {[...new Set(points)].map((point) => (
              <li key={point}>{point}</li>
            ))}
          </ul>
        )}
      </div>
    </div>
  )
}
