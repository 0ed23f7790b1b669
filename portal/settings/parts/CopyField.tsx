import type { ComponentProps, ReactNode } from 'react'
import { CopyButton } from '#kit/actions/CopyButton.tsx'

type Props = Pick<ComponentProps<typeof CopyButton>, 'label' | 'copiedLabel' | 'shownMs'> & {
  text: string
  mark?: ReactNode
  /** Wraps a long text instead of cutting it. Use it for commands, which must be readable before they are run. */
  wraps?: boolean
}

export function CopyField({ text, mark, wraps, ...button }: Props) {
  return (
    <div className="flex min-w-0 flex-wrap items-center justify-end gap-2 rounded-control border border-line bg-surface p-1.5 pl-3 text-muted">
      {mark}
      <code
        title={text}
        className={`min-w-0 flex-1 select-all font-mono text-caption text-ink ${wraps ? 'wrap-anywhere basis-full py-1' : 'truncate'}`}
      >
        {text}
      </code>
      <CopyButton {...button} text={text} showLabel />
    </div>
  )
}
