/*
 * Renders sample states of the settings parts with fixed Spanish texts and no server calls. Each
 * export is a component without props that composes the real parts, and only the tab sample holds
 * state.
 */
import { useState } from 'react'
import { Pill } from '#core/ui/Pill.tsx'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from './PaneCard.tsx'
import { PaneRow, PaneRows } from './PaneRows.tsx'
import { SubTabs } from './SubTabs.tsx'
import { ProgramActions, ProgramCode } from './WrittenProgram.tsx'

export const ACardWithRows = () => (
  <PaneCard mark={<EnvelopeIcon />} title="Correo" description="Traé documentos desde tu casilla.">
    <PaneRows>
      <PaneRow title="administracion.y.proveedores@cooperativa-agricola.example" detail="Gmail">
        <Pill tone="ok">Conectado</Pill>
      </PaneRow>
      <PaneRow title="compras@cruzdelsur.example" />
    </PaneRows>
  </PaneCard>
)

/**
 * The label doubles as the value, so the panel text shows which tab `setTab` stored last.
 */
export function Tabs() {
  const [tab, setTab] = useState('Conexión')
  const items = ['Conexión', 'Actividad'].map((label) => ({ value: label, label }))
  return (
    <SubTabs label="Vistas" items={items} value={tab} onChange={setTab}>
      {tab}
    </SubTabs>
  )
}

/**
 * `update` always rejects, so any change sent from here fails. Version 3 is above 1, so the button
 * for the previous version appears, and without `deleteQuestion` deleting skips the dialog.
 */
export const AProgramWhoseChangesAreRejected = () => (
  <PaneCard title="Lector de extractos">
    <ProgramCode
      label="Código"
      code={'const rows = await read(file)\n'.repeat(30)}
      lastError="Falta la columna Fecha."
    />
    <ProgramActions
      program={{ version: 3, activo: true }}
      labels={{
        pause: 'Pausar',
        activate: 'Activar',
        previousVersion: 'Volver a la versión anterior',
        delete: 'Borrar',
      }}
      update={() => Promise.reject(new Error('No tenés permiso.'))}
      refresh={[]}
    />
  </PaneCard>
)
