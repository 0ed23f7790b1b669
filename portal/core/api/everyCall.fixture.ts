import { isRecord } from '#base/values.ts'

/** Every module that may send a request, so that a new call is tried by itself. */
const modules = import.meta.glob<Record<string, unknown>>('/portal/**/*{Api,apiClient}.ts', { eager: true })

export const everyCall = Object.values(modules)
  .flatMap((module) => Object.values(module))
  .filter(isRecord)
  .flatMap((api) => Object.entries(api) as Array<[name: string, call: (...values: unknown[]) => unknown]>)
