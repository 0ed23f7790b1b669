import { registerHooks } from 'node:module'
import { pathToFileURL } from 'node:url'

/** Objects that replace modules, by the name under which the program imports them. */
export type Substitutes = Record<string, object>

const RUNS = 'desktop-runtime.runs'
const runs: Substitutes[] = []
Object.assign(globalThis, { [Symbol.for(RUNS)]: runs })

function createSubstituteSource(run: number, name: string) {
  const names = Object.keys(runs[run]?.[name] ?? {}).filter((key) => key !== 'default')
  return `const substitute = globalThis[Symbol.for('${RUNS}')][${run}]['${name}']
    export default substitute
    export const { ${names.join(', ')} } = substitute`
}

// Each start adds its number to the bundle's URL, so that Node runs the bundle again and finds its replaced modules.
registerHooks({
  resolve(specifier, context, next) {
    const run = context.parentURL?.match(/\?desktop-run=(\d+)$/)?.[1]
    if (run === undefined) return next(specifier, context)
    if (runs[Number(run)]?.[specifier]) {
      const source = createSubstituteSource(Number(run), specifier)
      return { url: `data:text/javascript,${encodeURIComponent(source)}`, shortCircuit: true }
    }
    const resolved = next(specifier, context)
    return specifier.startsWith('.') ? { ...resolved, url: `${resolved.url}?desktop-run=${run}` } : resolved
  },
})

export async function loadMain(file: string, substitutes: Substitutes) {
  await import(`${pathToFileURL(file).href}?desktop-run=${runs.push(substitutes) - 1}`)
}
