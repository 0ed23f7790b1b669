import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFilters, WidgetRecord, WidgetSendResult } from '#core/api/boardRecords.ts'
import { isOutcomeUnknown } from '#core/api/errors.ts'
import { useAction } from '#kit/actions/useAction.ts'

/**
 * Sends the rows of a table to an external system. After a dry run, the user can send them, or create an automatic
 * output that will send future rows.
 */
export function useSendTableRows(widget: WidgetRecord, filtros: SectionFilters) {
  const action = useAction()
  const destinations = useQuery({ queryKey: ['destinations'], queryFn: () => apiClient.destinationsList() })
  const [chosen, setChosen] = useState<string>()
  const [lastResult, setLastResult] = useState<{ requestKey: string; result: WidgetSendResult }>()
  const [output, setOutput] = useState<{ destino: string; isReal: boolean }>()

  const names = destinations.error ? [] : (destinations.data?.map(({ nombre }) => nombre) ?? [])
  const destino = names.find((name) => name === chosen) ?? names[0]
  // Ignore the last result if the destination or the filters have changed since. Otherwise the user could confirm rows
  // that no dry run has checked.
  const requestKey = JSON.stringify([destino, filtros])
  const result = lastResult?.requestKey === requestKey ? lastResult.result : undefined

  function chooseDestination(name: string) {
    setChosen(name)
    setLastResult(undefined)
    action.dismiss()
  }

  async function send(to: string, confirmar: boolean) {
    try {
      setLastResult({ requestKey, result: await apiClient.sendWidget(widget.id, { destino: to, filtros, confirmar }) })
    } catch (error) {
      // The rows may have been sent although the response was lost. Only a new dry run can find out.
      if (confirmar && isOutcomeUnknown(error)) setLastResult(undefined)
      throw error
    }
  }

  async function createAutomaticOutput(to: string) {
    const made = await apiClient.createOutput({
      nombre: `${widget.titulo} a ${to}`,
      destino: to,
      filtro: { widget: widget.id },
    })
    setOutput({ destino: to, isReal: made.envio_real_habilitado })
  }

  const runForDestination = (name: string, task: (to: string) => Promise<void>) =>
    destino && action.run(() => task(destino), { name })

  return {
    action,
    destinations,
    destino,
    result,
    output,
    chooseDestination,
    isFiltered: Object.values(filtros).some(Boolean),
    dryRun: () => runForDestination('dryRun', (to) => send(to, false)),
    confirm: () => runForDestination('confirm', (to) => send(to, true)),
    automate: () => runForDestination('automate', createAutomaticOutput),
  }
}
