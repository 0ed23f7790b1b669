/*
 * Turns the icon components into SVG files, catalog sheets and a zip archive with the same
 * contents. Each icon is first reduced to its bare inner shapes, which are then wrapped again:
 * alone for the single files, or many together for the sheets. Nothing is rasterized, so the
 * function ignores the argument that the other subjects need.
 */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { zipSync } from 'fflate'
import { createElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { runnerImport } from 'vite'
import { ROOT } from '../folders.ts'
import type { IconGroup } from './iconSet.ts'
import { createSvg, type Files } from './rasterizer.ts'
import { renderOverviewSheet, renderSizesSheet, type Shapes, STROKE } from './sheets.ts'

const FOLDER = 'portal/public/icons'
// A fixed date, so that the archive changes only if an icon does.
const ARCHIVE_DATE = new Date(2026, 0, 1)

/**
 * An entry is either a component or an object with a component and an angle. The outer `svg` tag
 * is removed so that the shape can be placed inside another drawing. The round line ends and joins
 * are removed because `STROKE` sets them on the parent. An angle of 90 gives `rotate(90 12 12)`, a
 * turn around the center of the 24-unit box, so the icon stays in place.
 */
function renderShapes(family: IconGroup): Shapes {
  return Object.entries(family).map(([name, drawing]) => {
    const { icon, degrees } = 'icon' in drawing ? drawing : { icon: drawing, degrees: 0 }
    const shape = renderToStaticMarkup(createElement(icon)).replace(/<\/?svg[^>]*>| stroke-line\w+="round"/g, '')
    return [name, degrees ? `<g transform="rotate(${degrees} 12 12)">${shape}</g>` : shape]
  })
}

export async function drawIconSet(): Promise<Files> {
  // The icons are written in JSX, which Node cannot load by itself.
  const { module: set } = await runnerImport<typeof import('./iconSet.ts')>(join(import.meta.dirname, 'iconSet.ts'))
  const sections = renderShapes(set.sections)
  const controls = renderShapes(set.controls)
  const directions = renderShapes(set.directions)
  const all = [...sections, ...controls, ...directions]

  const contents = Object.entries({
    ...Object.fromEntries(
      all.map(([name, shape]) => [`${name}.svg`, createSvg('0 0 24 24', shape, `width="24" height="24" ${STROKE}`)]),
    ),
    'catalogo.svg': renderOverviewSheet('Todos los íconos', all),
    'catalogo-interfaz.svg': renderOverviewSheet('Interfaz', controls),
    'catalogo-navegacion.svg': renderOverviewSheet('Navegación', directions),
    'catalogo-secciones.svg': renderOverviewSheet('Secciones', sections),
    'catalogo-tamanos.svg': renderSizesSheet('Tamaños', sections),
    // Most icons come from this library, so its license must be included.
    'LICENSE.txt': await readFile(join(ROOT, 'node_modules/@heroicons/react/LICENSE'), 'utf8'),
  })
  // `zipSync` takes bytes, not strings. Names in the archive have no folder, unlike the paths
  // returned below.
  const archive = Object.fromEntries(contents.map(([name, text]) => [name, Buffer.from(text)]))
  return {
    ...Object.fromEntries(contents.map(([name, text]) => [`${FOLDER}/brivok/${name}`, text])),
    [`${FOLDER}/brivok-svg.zip`]: zipSync(archive, { mtime: ARCHIVE_DATE }),
  }
}
