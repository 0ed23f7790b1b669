import { useState } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { DownloadIcon, EditIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { Menu, MenuCheckboxItem, MenuContent, MenuItem, MenuLabel, MenuSeparator, MenuTrigger } from './Menu.tsx'

export function EveryKindOfEntry() {
  const [totals, setTotals] = useState(true)
  return (
    <Menu>
      <MenuTrigger asChild>
        <ActionButton>Opciones</ActionButton>
      </MenuTrigger>
      <MenuContent align="start">
        <MenuLabel>Sección</MenuLabel>
        <MenuItem>
          <EditIcon /> Cambiar el nombre
        </MenuItem>
        <MenuItem disabled>
          <DownloadIcon /> Exportar
        </MenuItem>
        <MenuCheckboxItem checked={totals} onCheckedChange={setTotals}>
          Mostrar totales
        </MenuCheckboxItem>
        <MenuSeparator />
        <MenuItem danger>
          <TrashIcon /> Borrar
        </MenuItem>
      </MenuContent>
    </Menu>
  )
}
