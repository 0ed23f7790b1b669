import { optionsOf } from '#kit/fields/optionsOf.tsx'

/** Records as options, after an empty one that asks for the choice. */
export const namedOptions = (records: Array<{ id: string; name: string }>, prompt?: string) =>
  optionsOf([...(prompt ? [{ id: '', name: prompt }] : []), ...records].map(({ id, name }) => [id, name]))
