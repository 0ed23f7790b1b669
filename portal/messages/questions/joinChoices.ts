/**
 * Joins the choices to one text. The text is always in Spanish, since the agent reads it, and the cards later find the
 * choices in it.
 */
export function joinChoices(choices: string[]): string {
  return choices.length > 1 ? `${choices.slice(0, -1).join(', ')} y ${choices.at(-1)}` : (choices[0] ?? '')
}
