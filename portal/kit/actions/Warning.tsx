import type { ComponentProps } from 'react'

/** Something to know before going on, with the `points` that it consists of. It is no failure: that is `ActionLine`'s. */
export function Warning({ points, children, ...box }: ComponentProps<'div'> & { points?: string[] }) {
  return (
    <div {...box} className="wrap-anywhere rounded-control bg-warn-soft px-3 py-2 text-compact text-warn">
      {children}
      {points && (
        <ul className="mt-1 list-disc pl-4.5">
          {[...new Set(points)].map((point) => (
            <li key={point}>{point}</li>
          ))}
        </ul>
      )}
    </div>
  )
}
