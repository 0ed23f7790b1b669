/*
 * Draws a round PNG mark for each listed institution, and a default one with a building instead of
 * initials. A mark is composed as SVG text, a disc with content on top, and then rasterized. The
 * keys of the table become the file paths, so a new entry is enough to get a new file. The text
 * relies on the rasterizer's page, which has loaded Manrope in the weight used here.
 */
import { createSvg, type Files, type Rasterize } from './rasterizer.ts'

// Replacements for the institutions' logos, which belong to their owners: initials on a disc of a familiar color.
const MARKS: Record<string, [initials: string, ground: string, ink?: string]> = {
  'bancos/bbva': ['BB', '#0b3d86'],
  'bancos/chubut': ['Ch', '#1c6f9c'],
  'bancos/ciudad': ['Ci', '#1673c4'],
  'bancos/credicoop': ['Cc', '#55595f'],
  'bancos/galicia': ['G', '#e2600c'],
  'bancos/icbc': ['IC', '#c0161f'],
  'bancos/macro': ['M', '#12305e'],
  'bancos/nacion': ['N', '#0c7490'],
  'bancos/nbch': ['NB', '#14805a'],
  'bancos/patagonia': ['Pa', '#1b3f73'],
  'bancos/provincia': ['Pr', '#238a3c'],
  'bancos/santander': ['S', '#dc1a1a'],
  'tarjetas/amex': ['Ax', '#1670c8'],
  'tarjetas/appa': ['Ap', '#6a3fc8'],
  'tarjetas/bbps': ['BP', '#2c5aa0'],
  'tarjetas/cabal': ['Ca', '#1b4f91'],
  'tarjetas/clover': ['Cv', '#2a8520'],
  'tarjetas/data': ['Da', '#b9272d'],
  'tarjetas/diners': ['Dn', '#14589c'],
  'tarjetas/discover': ['Di', '#dd6412'],
  'tarjetas/elebar': ['Eb', '#1f5fae'],
  'tarjetas/favacard': ['Fa', '#cf2a30'],
  'tarjetas/fiserv': ['F', '#e55c0a'],
  'tarjetas/getnet': ['Gn', '#d81e2c'],
  'tarjetas/gocuotas': ['Go', '#dc2a7c'],
  'tarjetas/maestro': ['Ma', '#1580c8'],
  'tarjetas/mastercard': ['Mc', '#d8321c'],
  'tarjetas/mercadolibre': ['ML', '#ffdc2e', '#28307a'],
  'tarjetas/mercadopago': ['MP', '#0a8fd6'],
  'tarjetas/modo': ['Mo', '#0c8a58'],
  'tarjetas/naranjax': ['NX', '#ee5410'],
  'tarjetas/nave': ['Nv', '#6430d0'],
  'tarjetas/nuevacard': ['Nc', '#1b7f86'],
  'tarjetas/pagofacil': ['PF', '#ffd21f', '#26262b'],
  'tarjetas/patagonia365': ['P3', '#1f7a9e'],
  'tarjetas/payway': ['Pw', '#4a2bb5'],
  'tarjetas/pluspagos': ['P+', '#2568c4'],
  'tarjetas/prisma': ['P', '#3a3f8f'],
  'tarjetas/rapipago': ['Rp', '#1a62b0'],
  'tarjetas/sol': ['So', '#fbbf24', '#4a2a06'],
  'tarjetas/sucredito': ['Su', '#c62a3c'],
  'tarjetas/titanio': ['Ti', '#5d6675'],
  'tarjetas/tuya': ['Tu', '#d23a2a'],
  'tarjetas/ultra': ['U', '#7a2d96'],
  'tarjetas/visa': ['V', '#1a2a86'],
  'delivery/pedidosya': ['PY', '#e8124f'],
  'delivery/rappi': ['R', '#f0452c'],
  'erp/presea': ['Ps', '#226a8c'],
  'gobierno/arca': ['A', '#26305a'],
}

const SIZE = 128
/**
 * The height of a capital letter as a share of the font size.
 */
const CAPITAL_HEIGHT = 0.72
const UNKNOWN_INSTITUTION =
  '<path d="M19 26l13-8 13 8zM23 32v8M32 32v8M41 32v8M19 45h26" fill="none" stroke="#fff" stroke-width="3.5" stroke-linecap="round" stroke-linejoin="round"/>'

/**
 * The disc touches all four edges of the 64-unit box, so only the corners stay transparent.
 * Content is centered around 32, 32.
 */
const createDiscSvg = (background: string, content: string) =>
  createSvg('0 0 64 64', `<circle cx="32" cy="32" r="32" fill="${background}"/>${content}`)

/**
 * SVG places text by its baseline, so the baseline lies half a capital's height below the center.
 * One letter has size 42 and baseline 32 + 42 × 0.72 / 2 = 47.12; two letters have size 32 and
 * baseline 43.52. The initials are inserted as markup, so they must not contain `<` or `&`.
 */
function renderInitials(initials: string, color: string): string {
  const size = initials.length === 1 ? 42 : 32
  const baseline = 32 + (size * CAPITAL_HEIGHT) / 2
  return `<text x="32" y="${baseline}" text-anchor="middle" font-family="Manrope" font-weight="800" font-size="${size}" fill="${color}">${initials}</text>`
}

export async function drawInstitutionLogos(rasterize: Rasterize): Promise<Files> {
  const files: Files = {
    'portal/public/entidades/default.png': await rasterize(createDiscSvg('#6f7380', UNKNOWN_INSTITUTION), SIZE),
  }
  // The ink is white unless the entry names another, as the light yellow grounds do. Each picture
  // is awaited before the next, because a parallel call would replace the page's content.
  for (const [file, [initials, ground, ink = '#fff']] of Object.entries(MARKS)) {
    files[`portal/public/entidades/${file}.png`] = await rasterize(
      createDiscSvg(ground, renderInitials(initials, ink)),
      SIZE,
    )
  }
  return files
}
