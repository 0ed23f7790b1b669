import type { ReactNode } from 'react'

export function ExampleRequest({ heading, children }: { heading: string; children: ReactNode }) {
  return (
    <div className="mt-4 rounded-card bg-soft px-4 py-3">
      <p className="font-semibold text-caption text-muted">{heading}</p>
      <p className="wrap-anywhere mt-1 whitespace-pre-line">{children}</p>
    </div>
  )
}
