import { CheckIcon } from '#locale/brivokUiIcons.ts'

export function NovedadPoints({ items }: { items: string[] }) {
  return (
    <ul className="mt-3 grid gap-2 text-compact text-ink">
      {items.map((item) => (
        <li key={item} className="flex gap-2">
          <CheckIcon className="mt-px text-accent" />
          {item}
        </li>
      ))}
    </ul>
  )
}
