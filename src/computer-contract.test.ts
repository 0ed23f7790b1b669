import { expect, test } from 'vitest'
import { command } from './computer-contract.ts'

const read = { accion: 'leer_office', archivo: 'a-1' }
const format = { accion: 'formato_office', archivo: 'a-1' }
const replace = { accion: 'reemplazar_texto', archivo: 'a-1', buscar: 'antes', texto: 'ahora' }

test.for([
  { accion: 'navegar', url: 'https://tienda.example:443/a' },
  { accion: 'escribir', selector: 'input', texto: 'x'.repeat(10_000) },
  { accion: 'clic', selector: '[href*="pagar"] ~ [value="Buscar"]' },
  { accion: 'tecla', tecla: 'ArrowDown' },
  { ...read, hoja: 'Ventas', rango: 'B2:XFD1048576' },
  { ...format, tamano: 8, negrita: false },
  { ...format, tamano: 72 },
  replace,
])('$accion keeps its own fields and no others', (action) => {
  expect(command({ negrita: 'true', texto: 'ajeno', ruta: '/etc/passwd', ...action })).toStrictEqual(action)
})

const invalidActions: Record<string, unknown[]> = {
  'Elegí una acción disponible.': [null, 'captura', { accion: 'borrar' }],
  'El texto no es válido.': [
    { accion: 'escribir', selector: 'input', texto: 'x'.repeat(10_001) },
    { accion: 'clic', selector: 'a\0' },
    { ...read, hoja: null },
  ],
  'Falta información para esta acción.': [{ accion: 'clic' }, { ...replace, texto: '' }],
  'Usá un sitio HTTPS aprobado.': ['http://a.example', 'https://a.example:8443', 'https://yo@a.example', 'a'].map(
    (url) => ({ accion: 'navegar', url }),
  ),
  'Elegí un control por su valor completo.': ['[VALUE ^=a', String.raw`:has([v\61lue*=a]) h1`].map((selector) => ({
    accion: 'clic',
    selector,
  })),
  'Elegí una tecla disponible.': [{ accion: 'tecla', tecla: 'enter' }],
  'Elegí un archivo habilitado.': [{ accion: 'abrir_archivo', archivo: '../a' }],
  'El rango de celdas no es válido.': ['a1', 'A0', 'A01', 'ABCD1', 'A1:B', ''].map((rango) => ({ ...read, rango })),
  'Elegí un tamaño de letra entre 8 y 72.': [7, 73, 12.5, '12', undefined].map((tamano) => ({ ...format, tamano })),
  'Los importes y cantidades se modifican desde una fuente verificada, no reemplazando texto.': [
    { ...replace, texto: 'en 2026' },
    { ...replace, buscar: '%' },
  ],
}

test.for(Object.entries(invalidActions))('rejects invalid actions with "%s"', ([sentence, actions]) => {
  for (const action of actions) expect(() => command(action), JSON.stringify(action)).toThrow(sentence)
})
