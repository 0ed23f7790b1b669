import type { ReactNode } from 'react'
import { useCan } from '#core/access.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { Outcome } from './Outcome.tsx'
import type { InWorkspace } from './useWorkspace.ts'

type Props = InWorkspace & {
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
  const t = useReconciliationTexts()
  const can = useCan()
  return (
    <>
      {tools && (
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-line border-b px-6 py-3">{tools}</div>
      )}
      <div key={page} className="min-h-0 flex-auto space-y-4 overflow-y-auto px-6 py-4">
        {workspace.readOnly && (
          <p className="text-compact text-muted">
            {can('editar_datos')
              ? t.pair(
                  'Podés revisar, pero no cambiar nada. Si el período está certificado, primero hay que reabrirlo en «Excepciones y cierre».',
                  'You can review, but not change anything. If the period is certified, it must first be reopened under “Exceptions & close”.',
                )
              : t.pair(
                  'Podés revisar, pero no cambiar nada. Si necesitás hacer cambios, pedile permiso a un administrador de tu empresa.',
                  'You can review, but not change anything. If you need to make changes, ask an administrator of your company.',
                )}
          </p>
        )}
        {children}
      </div>
      <div className={`${dialogClasses.footer} empty:hidden`}>
        <Outcome workspace={workspace} />
        {footer}
      </div>
    </>
  )
}
