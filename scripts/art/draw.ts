/*
 * Draws the subjects named on the command line, or all if none is named, and writes their files
 * below the project's root. The subjects take turns because they share one rasterizer, whose
 * single page is resized and refilled for each picture.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { ROOT } from '../folders.ts'
import { drawIconSet } from './drawIconSet.ts'
import { drawLogo } from './logo.ts'
import { drawInstitutionLogos } from './marks.ts'
import { type Files, openRasterizer, type Rasterize } from './rasterizer.ts'

const SUBJECTS: Record<string, (rasterize: Rasterize) => Promise<Files>> = {
  logo: drawLogo,
  marks: drawInstitutionLogos,
  drawings: drawIconSet,
}

const requested = process.argv.slice(2)
// `await using` closes the browser when the script ends, even if a subject throws.
await using rasterizer = await openRasterizer()
for (const subject of requested.length ? requested : Object.keys(SUBJECTS)) {
  const draw = SUBJECTS[subject]
  if (!draw) throw new Error(`Cannot draw "${subject}". Choose from: ${Object.keys(SUBJECTS).join(', ')}.`)
  const files = Object.entries(await draw(rasterizer.rasterize))
  for (const [name, content] of files) {
    const file = join(ROOT, name)
    await mkdir(dirname(file), { recursive: true })
    await writeFile(file, content)
  }
  console.log(`${subject}: ${files.length} files`)
}
