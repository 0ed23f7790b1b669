import { initialsOf } from '#base/text.ts'
import { LetterSquare } from '../parts/VoucherHeading.tsx'

function customerInitials(name: string) {
  const words = name.trim()
  return /\s/.test(words) ? initialsOf(words) : [...words].slice(0, 2).join('').toUpperCase() || '?'
}

export const InitialsSquare = ({ name, className }: { name: string; className: string }) => (
  <LetterSquare letter={customerInitials(name)} className={className} />
)
