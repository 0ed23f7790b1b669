import { LONG_NAME } from '../samples.fixture.ts'
import { ActionLine } from './ActionLine.tsx'
import { CopyButton } from './CopyButton.tsx'
import { FailedLine } from './FailedLine.tsx'

export const Busy = () => <ActionLine busy busyLabel="Enviando el recordatorio…" />
export const Done = () => <ActionLine notice="Enviamos el recordatorio." />
export const Failed = () => <ActionLine error={`${LONG_NAME} no tiene un correo cargado.`} dismiss={() => {}} />
export const LoadFailed = () => <FailedLine lead="No pudimos actualizar el resumen." onRetry={() => {}} />
export const Copying = () => (
  <div className="flex items-center gap-2">
    <CopyButton text="30711842065" />
    <CopyButton text="30711842065" label="Copiar CUIT" showLabel />
    <CopyButton text={() => Promise.reject(new Error())} label="Copia que falla" showLabel />
  </div>
)
