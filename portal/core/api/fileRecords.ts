import type { AttachmentKind } from '../chat/attachments.ts'

type FileUse = { herramienta: string; args: unknown; ok: boolean; resultado?: unknown }

export type AttachedFile = {
  id: string
  nombre: string
  clase: AttachmentKind
  size: number
  /** The number of pages whose text was read. */
  paginas?: number
  /** Empty when the file is not a table. */
  columnas: string[]
  filas: number | null
  /** Whether the file itself is stored, not only what was read from it. */
  original: boolean
  usos: FileUse[]
}

export type GeneratedFile = {
  id: string
  nombre: string
  formato: string
  size: number
  hojas: Array<{ filas: number }>
  descarga: string
}

export type ConversationFiles = { adjuntos: AttachedFile[]; generados: GeneratedFile[] }
export type ExportVersion = { id: string; descarga: string; formato: string; tamano: number; creado: number | string }
export type WorkspaceItem = { ruta: string; tipo: 'carpeta' | 'archivo'; bytes?: number }

/** Colors are six hex digits without "#". */
export type CellStyle = {
  b?: boolean
  i?: boolean
  u?: boolean
  /** The color of the text. `bg` is that of the background. */
  c?: string
  bg?: string
  /** The font size in points. */
  sz?: number
  h?: 'left' | 'center' | 'right' | 'justify'
  v?: 'top' | 'middle' | 'bottom'
  /** Whether the text wraps. */
  w?: boolean
  /** The colors of the right, bottom, left and top borders. */
  br?: string
  bb?: string
  bl?: string
  bt?: string
}

/** A cell: its displayed text, the index of its style in `estilos`, and whether it is a number. */
export type SheetCell = { t: string; s?: number; n?: boolean }
/** A row: its number from 1, its height in pixels, and its cells by column index. */
export type SheetRow = { r: number; h?: number; c: Array<SheetCell | null | undefined> }
export type MergedRange = [firstRow: number, firstColumn: number, lastRow: number, lastColumn: number]

export type SheetData = {
  nombre: string
  /** The width of each column in pixels. 0 hides the column. */
  anchos: number[]
  /** The rows that have content or a height of their own, in ascending order. */
  filas: SheetRow[]
  combinadas: MergedRange[]
  congeladas?: { filas?: number; columnas?: number }
  cuadricula: boolean
  total: { filas: number; columnas: number }
}

export type SpreadsheetData = { hojas: SheetData[]; estilos: CellStyle[] }
export type TableSheet = { nombre: string; columnas: string[]; filas: string[][]; total: number }

/** A text document or a presentation. The first line of `lineas`, and of each slide, is its title. */
export type OfficeView = { tipo: 'office'; kind: string; titulo: string; lineas: string[]; diapositivas?: string[][] }

/** A preview of a file, as the server has prepared it. */
export type FileView =
  | { tipo: 'nada' }
  | { tipo: 'pdf'; fiel?: boolean; filas?: { mostradas: number; total: number } }
  | { tipo: 'imagen' }
  | ({ tipo: 'planilla' } & SpreadsheetData)
  | { tipo: 'tabla'; hojas: TableSheet[] }
  | OfficeView
  | { tipo: 'texto'; texto: string }
