/*
 * Shows the computer access view in its different states with fixed props, so it needs neither the
 * desktop program nor a server.
 */
import type { ComputerState } from '#core/desktopBridge.ts'
import { ComputerAccessView } from './ComputerAccessView.tsx'

/**
 * Does nothing when called, but must be passed: without `toggle`, the view shows the browser's
 * message instead of the form.
 */
const toggle = () => {}
/**
 * The second file name is long to show how the list wraps it.
 */
const state: ComputerState = {
  habilitada: true,
  ocupada: false,
  dominios: ['www.ejemplo.com'],
  archivos: [
    { id: 'a', nombre: 'Ventas de marzo.xlsx' },
    { id: 'b', nombre: 'Propuesta para Cooperativa Agrícola Ganadera de Villa General Belgrano - copia - copia.docx' },
  ],
  error: null,
}

export const InABrowser = () => <ComputerAccessView permitted />
export const WithoutPermission = () => <ComputerAccessView permitted={false} toggle={toggle} />
export const Preparing = () => <ComputerAccessView permitted busy toggle={toggle} />
export const Granted = () => <ComputerAccessView permitted state={state} toggle={toggle} />
export const Working = () => <ComputerAccessView permitted state={{ ...state, ocupada: true }} toggle={toggle} />
export const Lost = () => (
  <ComputerAccessView permitted error="Se cortó la conexión. El acceso quedó deshabilitado." toggle={toggle} />
)
