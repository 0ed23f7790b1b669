import type { ReactNode } from 'react'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { LastActionMessage } from './LastActionMessage.tsx'
import type { RunWorkspaceProps } from './useWorkspace.ts'

type Props = RunWorkspaceProps & {
  /** Controls that stay visible above the scrolling content. */
  tools?: ReactNode
  footer?: ReactNode
  /** The page number. If it changes, the content scrolls back to the top. */
  page?: number
  children: ReactNode
}

/**
 * Renders the content of the workspace's dialog. Errors are shown beside the buttons, so that they cannot be scrolled
 * away.
 */
export function DialogPage({ workspace, tools, footer, page, children }: Props) {
  return (
    <>
      {tools && (
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-line border-b px-6 py-3">{tools}</div>
      )}
      <div key={page} className="min-h-0 flex-auto space-y-4 overflow-y-auto px-6 py-4">
        {children}
      </div>
      <div className={`${dialogClasses.footer} empty:hidden`}>
        <LastActionMessage workspace={workspace} />
        {footer}
      </div>
    </>
  )
}
