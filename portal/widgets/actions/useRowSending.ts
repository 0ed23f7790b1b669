import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFilters, WidgetRecord, WidgetSendResult } from '#core/api/boardRecords.ts'
import { isOutcomeUnknown } from '#core/api/errors.ts'
import { useAction } from '#kit/actions/useAction.ts'

/** Sends a table's rows to a destination: first a dry run, then the real sending or an automatic output. */
export function useRowSending(widget: WidgetRecord, filtros: SectionFilters) {
  const action = useAction()
  const destinations = useQuery({ queryKey: ['destinations'], queryFn: () => apiClient.destinationsList() })
  const [chosen, setChosen] = useState<string>()
  const [answer, setAnswer] = useState<{ question: string; result: WidgetSendResult }>()
  const [output, setOutput] = useState<{ destino: string; isReal: boolean }>()

  const names = destinations.error ? [] : (destinations.data?.map(({ nombre }) => nombre) ?? [])
  const destino = names.find((name) => name === chosen) ?? names[0]
  // A dry run is valid only for its own destination and filters, so that nothing else can be confirmed.
  const question = JSON.stringify([destino, filtros])
  const result = answer?.question === question ? answer.result : undefined

  function chooseDestination(name: string) {
    setChosen(name)
    setAnswer(undefined)
    action.dismiss()
  }

  async function send(to: string, confirmar: boolean) {
    try {
      setAnswer({ question, result: await apiClient.sendWidget(widget.id, { destino: to, filtros, confirmar }) })
    } catch (error) {
      // The rows may have been sent all the same, which only a new dry run can tell.
      if (confirmar && isOutcomeUnknown(error)) setAnswer(undefined)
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
    chooseDestination: chooseDestination,
    isFiltered: Object.values(filtros).some(Boolean),
    dryRun: () => runForDestination('dryRun', (to) => send(to, false)),
    confirm: () => runForDestination('confirm', (to) => send(to, true)),
    automate: () => runForDestination('automate', createAutomaticOutput),
  }
}
