/*
 * Checks the finished sentences by running the describers on the phrase tables. One sweep applies
 * rules of form to each tool in each language without arguments; the other cases pin exact text
 * for chosen arguments and results, mostly in Spanish.
 */
import { expect, test } from 'vitest'
import { LANGUAGES } from '#locale/language.ts'
import { describeToolDone, describeToolInProgress } from './describeTool.ts'
import { TOOL_PROGRESS_PHRASES } from './toolPhrases.ts'

/**
 * Upper case proves that the platform id passed through the namer: `nave` must appear as NAVE.
 */
const named = (id: string) => id.toUpperCase()
const done = (tool: string, args: object, result?: unknown) => describeToolDone(tool, args, true, named, 'es', result)

// The map's keys include tools that have no `done` wording, so their describers are swept too.
test('every sentence is complete, even for a call without arguments', () => {
  const sentences = [...TOOL_PROGRESS_PHRASES.keys()].flatMap((tool) =>
    LANGUAGES.flatMap((language) => [
      describeToolDone(tool, undefined, true, named, language),
      describeToolInProgress(tool, undefined, named, language),
    ]),
  )
  // `\P{Lu}` needs the `u` flag and lets accented capitals pass as sentence openings.
  const malformed = /^\P{Lu}|[.… ]$|undefined|[_{}]| {2}/u
  // Catches a verb without its object, such as "We scheduled", and a final preposition, even
  // before a parenthesis.
  const dangling = /^(We )?\S+$| (a|de|en|con|to|from|in|for|para|em|com)( \(.*)?$/
  expect(sentences.filter((sentence) => malformed.test(sentence) || dangling.test(sentence))).toEqual([])
})

// `constructor` must not match an inherited property, `banco` doesn't parse as a URL, and `borrar`
// outranks `activo`.
test.each([
  ['ver_libros', { informe: 'sumas_saldos' }, 'Revisamos los libros contables (sumas y saldos)'],
  ['ver_libros', { informe: 'constructor' }, 'Revisamos los libros contables'],
  ['leer_pagina', { url: 'https://www.banco.example/a' }, 'Leí la página de banco.example'],
  ['leer_pagina', { url: 'banco' }, 'Leí una página de la web'],
  ['nombrar', { valor: 4471, nombre: 'Local Centro' }, 'Anoté que 4471 es “Local Centro”'],
  ['cambiar_aviso', { borrar: true, activo: false }, 'Borré el aviso'],
  ['enviar_mensaje', { canales: ['Ventas', 'Caja'] }, 'Envié el mensaje a Ventas, Caja'],
  ['importar_archivo', { plataforma: 'nave' }, 'Leí el archivo de NAVE'],
  ['importar_archivo', {}, 'Leí el archivo de una plataforma'],
])('%s with %j reads "%s"', (tool, args, sentence) => {
  expect(done(tool, args)).toBe(sentence)
})

test('a visit to a portal names its first two different steps', () => {
  const visit = (...pasos: object[]) => ({ plataforma: 'nave', pasos })
  // Waiting is not named, the repeated `ir` counts once, and the click comes too late to be among
  // the two.
  const long = visit(
    { op: 'esperar' },
    { op: 'ir' },
    { op: 'ir' },
    { op: 'escribir', credencial: 'clave' },
    { op: 'clic' },
  )
  expect(done('explorar_web', long)).toBe('Revisé el portal de NAVE: abrí la página y probé completar el acceso')
  expect(done('explorar_web', { ...long, cerrar: true })).toBe('Cerré el portal de NAVE')
  // Steps without a wording leave out the colon as well.
  expect(done('explorar_web', visit({}, { op: 'constructor' }))).toBe('Revisé el portal de NAVE')
  expect(
    describeToolInProgress('explorar_web', visit({ op: 'codigo_totp' }, { op: 'resolver_imagen' }), named, 'en'),
  ).toBe('Going through the NAVE portal: reading the verification code')
})

const sales = (cantidad: number, ...ejemplo: object[]) => ({ ventas: { cantidad, ejemplo } })

// Errors lose their "Error: " prefix and later lines, and stop at 90 characters. A zero `neto`
// counts as data, while a null `bruto` with zero `lineas` doesn't; an `aviso` outweighs the
// figures.
test.each([
  [{}, ''],
  [{ ok: false, error: 'Error: vencida\n  at login' }, ': no anduvo (vencida)'],
  [{ ok: false, error: 'x'.repeat(200) }, `: no anduvo (${'x'.repeat(90)})`],
  [{ ok: false }, ': no anduvo'],
  [{ ok: false, error: 'Falló el Lector de imágenes' }, ': no se pudo leer el código de la imagen'],
  [{ ok: true }, ': no trajo registros en el período'],
  [{ ok: true, registros: sales(5, { bruto: null, lineas: 0 }) }, ': todavía sin datos'],
  [{ ok: true, aviso: 'Sin acceso', registros: sales(5, { neto: 9 }) }, ': todavía sin datos'],
  [{ ok: true, registros: sales(1, { neto: 0 }) }, ': trajo 1 registro con datos'],
  [{ ok: true, registros: sales(3), archivos: ['a', 'b'] }, ': trajo 3 registros con datos y 2 archivos'],
])('a connection test with the result %j ends in "%s"', (result, tail) => {
  expect(done('probar_scraper', { plataforma: 'nave' }, result)).toBe(`Probé la conexión con NAVE${tail}`)
})

/**
 * The nameless company is skipped and only three are listed, so D drops out.
 */
const companies = ['', 'A', 'B', 'C', 'D'].map((empresa) => ({ empresa, liquidaciones: 2 }))

// Zero settlements take precedence over an empty bank, and a missing `conciliadas` counts as 0.
test.each([
  [{ liquidaciones: {} }, ''],
  [{ liquidaciones: { total: 4 }, banco: { movimientos: 0 } }, ': no hay movimientos del banco cargados para cruzar'],
  [{ liquidaciones: { total: 0 }, banco: { movimientos: 0 } }, ': sin liquidaciones en el período'],
  [
    { liquidaciones: { total: 10, conciliadas: 7, pendientes_de_acreditar: 3 }, facturas_pagadas: 1 },
    ': 7 de 10 acreditadas, 3 sin acreditar, 1 factura pagada',
  ],
  [{ liquidaciones: { total: 8 }, por_empresa: companies }, ': 0 de 8 acreditadas (por empresa: A 0/2, B 0/2, C 0/2)'],
])('a reconciliation with the result %j ends in "%s"', (result, tail) => {
  expect(done('conciliar', {}, result)).toBe(`Concilié las liquidaciones con el banco${tail}`)
})
