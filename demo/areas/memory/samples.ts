/*
 * Supplies the example notes, remembered facts, received files and reader scripts for a demo
 * organisation. The functions build new objects on each call, so a change to one result does not
 * reach the next. Ids of notes and entries come from their position in the lists, and dates of
 * scripts are counted back from the time the caller passes in.
 */
import type { MemoryEntry, ReceivedFile } from '#core/api/knowledgeRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'
import type { StoredScript } from './records.ts'

/**
 * The prefix keeps ids of different lists apart: the two style notes become `estilo-1` and
 * `estilo-2`.
 */
const toNotes = (kind: string, ...texts: string[]) =>
  texts.map((texto, index) => ({ id: `${kind}-${index + 1}`, texto }))

export const sampleNotes = () => ({
  perfil: toNotes(
    'perfil',
    'Llevás la administración de la empresa.',
    'Los lunes revisás cobranzas antes de la reunión de las 10.',
    'Trabajás en Excel y le pasás PDF a la gerencia.',
  ),
  estilo: toNotes('estilo', 'De vos y sin vueltas: primero el número, después la explicación.', 'Sin emojis.'),
})

/**
 * Reordering these lines changes the ids of the entries. `as const` keeps each type a literal, as
 * `MemoryEntry` expects.
 */
const ENTRIES = [
  ['objetivo', 'Quieren bajar la deuda vencida a la mitad antes de fin de año.'],
  ['preferencia', 'Querés ver pesos y dólares por separado, nunca convertidos.'],
  ['empresa', 'A los proveedores se les paga cada quince días.'],
  ['termino', '“La central” es el depósito donde se recibe la mercadería.'],
  ['empresa', 'GetNet deposita en la cuenta del Santander.'],
  ['archivo', 'En el extracto del Galicia los débitos vienen sin signo, en su propia columna.'],
  ['preferencia', 'Preferís los listados ordenados por importe, de mayor a menor.'],
  ['termino', '“El barrido” es la transferencia mensual al fondo de inversión.'],
  ['empresa', 'Los libros los revisa el Estudio Ferreyra.'],
] as const

/**
 * Numbers are given before anyone filters by `alcance`, so the user's two preferences are
 * `recuerdo-2` and `recuerdo-7`.
 */
export const sampleEntries = (): MemoryEntry[] =>
  ENTRIES.map(([tipo, texto], index) => ({
    id: `recuerdo-${index + 1}`,
    tipo,
    texto,
    alcance: tipo === 'preferencia' ? 'usuario' : 'empresa',
  }))

/**
 * `firma` links a file to the script with the same value: the first two files have one below, the
 * third has none.
 */
export const sampleFiles = (): ReceivedFile[] => [
  { id: 1, nombre: 'Extracto Galicia cuenta corriente.xlsx', firma: 'galicia', filas: 412, size: 58_300 },
  { id: 2, nombre: 'Lista de precios del proveedor.csv', firma: 'precios', filas: 1860, size: 1_572_864 },
  { id: 3, nombre: 'Inventario del depósito.xlsx', firma: 'inventario', filas: 296, size: 31_900 },
]

const readerCode = (...fields: string[]) =>
  [
    'export function leer(filas) {',
    '  return filas.map((fila) => ({',
    ...fields.map((field) => `    ${field},`),
    '  }))',
    '}',
  ].join('\n')
/**
 * Credits minus debits gives one signed amount: a row with a debit of 500 and no credit becomes
 * -500.
 */
const MOVEMENT = ["fecha: fecha(fila['Fecha'])", "importe: importe(fila['Créditos']) - importe(fila['Débitos'])"]

export function sampleScripts(now: number): StoredScript[] {
  // `version` is the number of versions, so the latest code is the last one. `more` is spread last
  // in order to replace the zero counters.
  const script = (
    nombre: string,
    descripcion: string,
    daysAgo: number,
    versions: string[],
    more: Partial<StoredScript>,
  ) => ({
    nombre,
    descripcion,
    versions,
    version: versions.length,
    activo: true,
    ejecuciones: 0,
    fallas: 0,
    updated_at: new Date(now - daysAgo * DAY_MS).toISOString(),
    ...more,
  })
  return [
    script(
      'extracto-galicia',
      'Lee los movimientos del extracto del Banco Galicia.',
      21,
      [readerCode(...MOVEMENT), readerCode(...MOVEMENT, "detalle: fila['Descripción']")],
      { firma: 'galicia', ejecuciones: 14 },
    ),
    script(
      'lista-de-precios',
      'Lee los costos de la lista del proveedor de papel.',
      5,
      [readerCode("codigo: fila['Código']", "costo: importe(fila['Precio neto'])")],
      {
        firma: 'precios',
        ejecuciones: 10,
        fallas: 2,
        ultimo_error: 'Fila 2: falta la columna “Precio neto”.',
      },
    ),
    script('extracto-macro', 'Lee el extracto del Banco Macro.', 520, [readerCode(...MOVEMENT)], {
      ejecuciones: 6,
      idle: { days: 430, archived: true },
    }),
  ]
}
