/** Lower case without accents, so that "nacion" finds "Nación". */
export function foldText(text: string): string {
  return text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
}

export function capitalize(text: string | null | undefined): string {
  const [first = '', ...rest] = (text ?? '').trim()
  return first.toUpperCase() + rest.join('')
}
