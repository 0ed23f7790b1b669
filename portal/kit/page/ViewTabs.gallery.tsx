/*
 * Shows `ViewTabs` at full width, with a menu and as a scrolling strip. Each example keeps the
 * selected view in its own state, and the tests find the tabs by the labels used here.
 */
import { useState } from 'react'
import { LONG_NAME } from '../samples.fixture.ts'
import { ViewTabs } from './ViewTabs.tsx'

const VIEWS = [
  { value: 'invoices', label: 'Comprobantes', count: 1284 },
  { value: 'customers', label: 'Clientes' },
  { value: 'balances', label: 'Cobros y saldos', count: 3, countLabel: 'pendientes' },
  { value: 'long', label: LONG_NAME },
  { value: 'cycles', label: 'Ciclos' },
  { value: 'settings', label: 'Configuración' },
]

function Views({ overflow, width }: { overflow?: 'scroll'; width?: number }) {
  const [value, setValue] = useState('invoices')
  return (
    <div style={{ maxWidth: width }}>
      <ViewTabs items={VIEWS} value={value} onChange={setValue} label="Vistas" overflow={overflow} />
    </div>
  )
}

export const Wide = () => <Views />
/**
 * At 480 pixels the six tabs do not fit side by side, so some of them move into the menu.
 */
export const WithAMenu = () => <Views width={480} />
export const Scrolling = () => <Views width={480} overflow="scroll" />
