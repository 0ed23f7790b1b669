/** Joined in Spanish whatever the screen's language: the line is read by the agent, and read back by the cards. */
export function joinChoices(choices: string[]): string {
  return choices.length > 1 ? `${choices.slice(0, -1).join(', ')} y ${choices.at(-1)}` : (choices[0] ?? '')
}
