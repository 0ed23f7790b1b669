import { Tabs } from 'radix-ui'
import { type CSSProperties, useState } from 'react'
import type { SpreadsheetData } from '#core/api/fileRecords.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { firstRowsOnlyText } from '../files/fileView.ts'
import { SHEET_GRID_COLOR, SHEET_HEADER_FILL, SHEET_TAB_ACCENT } from '../files/sheetGrid.ts'
import { SheetGrid } from './SheetGrid.tsx'
import './spreadsheet.css'

/**
 * The server sends no rows after this one. A sheet whose last row is earlier is complete, and has only empty rows after
 * it.
 */
const LAST_ROW_FROM_SERVER = 500

const COLORS = {
  '--sheet-line': SHEET_GRID_COLOR,
  '--sheet-header': SHEET_HEADER_FILL,
  '--sheet-accent': SHEET_TAB_ACCENT,
} as CSSProperties

type Props = { data: SpreadsheetData; compact?: boolean; nombre?: string }

export function SpreadsheetView({ data: { hojas, estilos }, compact = false, nombre }: Props) {
  const t = useTexts(filesTexts)
  const [chosen, setChosen] = useState(0)
  const shown = Math.min(chosen, hojas.length - 1)
  const sheet = hojas[shown]
  if (!sheet) return null
  const lastRow = sheet.filas.at(-1)?.r ?? 0
  const isCut = !compact && lastRow >= LAST_ROW_FROM_SERVER && sheet.total.filas > lastRow

  return (
    <Tabs.Root value={`${shown}`} onValueChange={(tab) => setChosen(Number(tab))} className="sheet" style={COLORS}>
      <Tabs.Content key={shown} value={`${shown}`} tabIndex={-1} className="outline-none">
        <SheetGrid sheet={sheet} styles={estilos} compact={compact} label={nombre ?? sheet.nombre} />
      </Tabs.Content>
      <div className="sheet-tabs flex flex-wrap items-center justify-between gap-x-3">
        <Tabs.List aria-label={t('files.sheets', { n: hojas.length })} className="flex max-w-full overflow-x-auto">
          {hojas.map((each, index) => (
            <Tabs.Trigger
              key={index}
              value={`${index}`}
              className="h-7.5 max-w-55 shrink-0 truncate px-3.5 -outline-offset-2 focus-visible:outline-current"
            >
              {each.nombre}
            </Tabs.Trigger>
          ))}
        </Tabs.List>
        {isCut && <p className="px-3.5 py-1.5">{firstRowsOnlyText(lastRow, sheet.total.filas, t.language)}</p>}
      </div>
    </Tabs.Root>
  )
}
