// A reader is a program that fetches a company's data from a platform's web site. The assistant has written the sample
// company's reader. Its newest version fails, and the previous one works.
import type { ScraperRecord } from '#core/api/platformRecords.ts'
import type { Organization } from '../../accounts.ts'
import { type Demo, statePerOwner } from '../../demo.ts'

export const READER_FAILURE = 'No encontramos el botón «Exportar» en el listado de ventas.'
const FAULTY_VERSION = 3

export const readerCode = (version: number) => `// Versión ${version}
export async function leer({ pagina, acceso, desde, hasta }) {
  await pagina.ingresar(acceso)
  await pagina.abrir('Ventas', { desde, hasta })
  const archivo = await pagina.descargar('${version === FAULTY_VERSION ? 'Exportar' : 'Descargar planilla'}')
  return { ventas: archivo.filas() }
}`

export const readersOf = statePerOwner(({ sample }: Organization, demo): ScraperRecord[] => {
  const reader = {
    plataforma: 'Presea',
    entidades: ['ventas'],
    version: FAULTY_VERSION,
    codigo: readerCode(FAULTY_VERSION),
    activo: true,
    ejecuciones: 12,
    fallas: 3,
    ultima_corrida: { ok: false, fecha: `${demo.today()}T09:00:00Z` },
    ultimo_error: READER_FAILURE,
  }
  return sample ? [reader] : []
})

export const findReader = (demo: Demo, organization: Organization, platform: string) =>
  readersOf(organization, demo).find(({ plataforma }) => plataforma === platform)

/** Counts a run of the platform's reader, if it has one, and returns the error if the run fails. */
export function recordReaderRun(demo: Demo, organization: Organization, platform: string) {
  const reader = findReader(demo, organization, platform)
  if (!reader) return null
  const ok = reader.version !== FAULTY_VERSION
  reader.ejecuciones += 1
  reader.fallas += ok ? 0 : 1
  reader.ultima_corrida = { ok, fecha: demo.now() }
  reader.ultimo_error = ok ? null : READER_FAILURE
  return reader.ultimo_error
}
