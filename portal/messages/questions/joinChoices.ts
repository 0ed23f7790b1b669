/** Joins the choices to one text. Always in Spanish, since the agent reads it, and the cards parse it later. */
export function joinChoices(choices: string[]): string {
  return choices.length > 1 ? `${choices.slice(0, -1).join(', ')} y ${choices.at(-1)}` : (choices[0] ?? '')
}
