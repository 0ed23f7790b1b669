import { isRecord } from '#base/values.ts'

/** All modules with server calls, so that tests which use `everyCall` cover a new call automatically. */
const modules = import.meta.glob<Record<string, unknown>>('/portal/**/*{Api,apiClient}.ts', { eager: true })

export const everyCall = Object.values(modules)
  .flatMap((module) => Object.values(module))
  .filter(isRecord)
  .flatMap((api) => Object.entries(api) as Array<[name: string, call: (...values: unknown[]) => unknown]>)
