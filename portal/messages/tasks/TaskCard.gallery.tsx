/*
 * Renders the task summary in each known state and once as failed to load, with some optional
 * values left out.
 */
import { TaskSummary } from './TaskCard.tsx'

const objective = 'Revisar la cuenta de cada cliente con deuda, del que más debe al que menos. '.repeat(4)
/**
 * The running example starts at 95 seconds and counts on from there.
 */
const began = Date.now() - 95_000

export const EveryState = () => (
  <div className="flex flex-col gap-3">
    <TaskSummary state="en_curso" type="explorar" objective={objective} began={began} l="es" />
    <TaskSummary state="lista" objective="Recuento de stock" began={began} ended={began + 4_000_000} l="es" />
    <TaskSummary state="fallida" type="general" objective={objective} l="es" />
    <TaskSummary state="cancelada" l="es" />
    <TaskSummary state="en_curso" objective="Recuento de stock" failed l="es" />
  </div>
)
