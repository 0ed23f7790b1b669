import { foldText } from '#base/text.ts'

/** For what is typed and for the fields that it is looked for in. A formatted amount holds a no-break space, which nobody types. */
export const searchText = (...fields: unknown[]) =>
  foldText(fields.map((field) => `${field ?? ''}`.replace(/\s+/g, ' ').trim()).join('\n'))
