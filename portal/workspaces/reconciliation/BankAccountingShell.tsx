import { useQuery } from '@tanstack/react-query'
import { useLayoutEffect, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import type { ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { CardTitle, Panel } from '#core/ui/Card.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { clearSectionContext, setSectionSelection } from '#kit/sections/sectionContext.ts'
import { summaryQuery } from './queries.ts'
import { reconciliationTexts } from './reconciliationTexts.ts'
import { ReconciliationWorkspace } from './run/ReconciliationWorkspace.tsx'
import { useReconciliationTexts } from './texts.ts'

export type ShellProps = {
  tipo?: ReconciliationType
  /** Without it the docked assistant is told nothing. */
  sectionId?: string | null
  widgetId?: string
  /** A tab, or `cruces` for the list of groups. */
  initialVista?: string
}

function NoRunYet({ tipo }: { tipo: ReconciliationType }) {
  const t = useReconciliationTexts()
  const navigate = useNavigate()
  const { emptyHint, preparePrompt } = reconciliationTexts(tipo, t.language)
  return (
    <Panel className="grid justify-items-center gap-1 px-6 py-12 text-center">
      <CardTitle as="h2" className="whitespace-normal">
        {t.pair('Prepará tu espacio de conciliación', 'Prepare your reconciliation workspace')}
      </CardTitle>
      <p className="mb-3 max-w-prose text-compact text-muted">{emptyHint}</p>
      <Button variant="dark" onClick={() => navigate('/', { state: { prompt: preparePrompt } })}>
        {t.pair('Preparar una comparación', 'Prepare a comparison')}
      </Button>
    </Panel>
  )
}

/** The run that the user picked, or that a link names: each new `?corrida=` wins over the pick. */
function useChosenRun() {
  const linked = useSearchParams()[0].get('corrida') || undefined
  const [run, setRun] = useState(linked)
  const [followed, setFollowed] = useState(linked)
  if (linked !== followed) {
    setFollowed(linked)
    if (linked) setRun(linked)
  }
  return [run, setRun] as const
}

export function BankAccountingShell({ tipo = 'banco', sectionId, widgetId, initialVista }: ShellProps) {
  const [run, setRun] = useChosenRun()
  const summary = useQuery(summaryQuery(tipo, run))
  const { isLoading } = summary
  const inView = run ?? summary.data?.corrida
  const association = summary.data?.historial?.find(({ id }) => id === inView)?.nombre_asociacion

  useLayoutEffect(() => {
    if (!sectionId) return
    const contribution = `bank-accounting:${widgetId ?? 'unico'}`
    setSectionSelection(sectionId, contribution, inView, isLoading, association)
    return () => clearSectionContext(sectionId, contribution)
  }, [sectionId, widgetId, inView, isLoading, association])

  return (
    <ScreenState query={summary} loading={<PageSkeleton variant="workspace" />}>
      {(data) =>
        data.corrida ? (
          <ReconciliationWorkspace
            key={`${tipo}:${data.corrida}`}
            data={data}
            tipo={tipo}
            onRun={setRun}
            initialVista={initialVista}
          />
        ) : (
          <NoRunYet tipo={tipo} />
        )
      }
    </ScreenState>
  )
}
