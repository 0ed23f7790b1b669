import { renderOptions } from '#kit/fields/renderOptions.tsx'

/** The options of a select. `prompt` adds an empty first option that asks the user to choose. */
export const renderRecordOptions = (records: Array<{ id: string; name: string }>, prompt?: string) =>
  renderOptions([...(prompt ? [{ id: '', name: prompt }] : []), ...records].map(({ id, name }) => [id, name]))
