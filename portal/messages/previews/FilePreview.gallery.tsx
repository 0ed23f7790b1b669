import type { FileView } from '#core/api/fileRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { SpreadsheetView } from '../spreadsheet/SpreadsheetView.tsx'
import { createNumberedRows, createSheet, createSheetRow } from '../spreadsheet/sheets.fixture.ts'
import { FileInlinePreview } from './FileInlinePreview.tsx'
import { Picture } from './ImagePreview.tsx'
import { NoPreviewNotice, PreviewLoadingLine } from './notices.tsx'

const createSampleTable = (rows: number) => ({
  nombre: 'Clientes',
  columnas: ['Cliente', 'Ciudad', 'Plazo', 'Saldo'],
  filas: Array.from({ length: rows }, (_, index) => [
    'Cooperativa de Provisión de Servicios Públicos de Quilmes',
    'Quilmes',
    '30',
    `${index + 1}00.000,00`,
  ]),
  total: rows * 30,
})
const lineas = ['Ventas de mayo', 'Subieron en todas las sucursales', 'Quilmes sigue primera']

function InlinePreviews({ files }: { files: Record<string, FileView | undefined> }) {
  return (
    <div className="grid items-start gap-4 lg:grid-cols-2">
      {Object.entries(files).map(([nombre, view]) => (
        <Card key={nombre} className="overflow-hidden">
          <FileInlinePreview nombre={nombre} view={view} />
        </Card>
      ))}
    </div>
  )
}

export const EveryKindOfInlinePreview = () => (
  <InlinePreviews
    files={{
      'Clientes.csv': { tipo: 'tabla', hojas: [createSampleTable(40), createSampleTable(1)] },
      'Vacío.csv': { tipo: 'tabla', hojas: [createSampleTable(0)] },
      'Ventas.pptx': { tipo: 'office', kind: 'pptx', titulo: 'Ventas de mayo', lineas },
      'Ventas.docx': { tipo: 'office', kind: 'docx', titulo: 'Ventas de mayo', lineas },
      'Ventas.txt': { tipo: 'texto', texto: lineas.join('\n\n') },
      'Ventas.xlsx': { tipo: 'planilla', hojas: [createSheet(createNumberedRows(30))], estilos: [] },
    }}
  />
)

export const WhileLoading = () => (
  <InlinePreviews
    files={{ 'Ventas.xlsx': undefined, 'Página.html': undefined, 'Plan.pptx': undefined, 'Carta.docx': undefined }}
  />
)

export function LongSheets() {
  const cut = createSheet(createNumberedRows(500, 20), {
    anchos: Array(20).fill(100),
    congeladas: { filas: 1, columnas: 1 },
    total: { filas: 12_000, columnas: 20 },
  })
  const sparse = createSheet([createSheetRow(1, 'Primera'), createSheetRow(1_000_000, 'Última')], {
    nombre: 'Un millón de filas',
  })
  return <SpreadsheetView data={{ hojas: [cut, sparse], estilos: [] }} />
}

export const NothingToShow = () => (
  <div className="grid items-center md:grid-cols-3">
    <PreviewLoadingLine />
    <NoPreviewNotice nombre="Reunión.mp3" />
    <Picture url="/api/exports/none" alt="Portada" />
  </div>
)
