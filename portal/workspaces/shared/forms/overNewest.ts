/**
 * What to save of an edited record: what was `typed`, over the record as the server holds it now. For records that the
 * server takes whole and without a revision: the one on screen would undo what a colleague has saved meanwhile.
 */
export async function overNewest<Row extends { id?: string }>(
  shown: Row,
  typed: Partial<Row>,
  readRows: () => Promise<Row[]>,
): Promise<Row> {
  const stored = shown.id && (await readRows()).find(({ id }) => id === shown.id)
  return { ...(stored || shown), ...typed }
}
