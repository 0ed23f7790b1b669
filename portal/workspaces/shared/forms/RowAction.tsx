import type { ComponentProps } from 'react'
import { WriteButton } from './WriteButton.tsx'

type Props = Omit<ComponentProps<typeof WriteButton>, 'onClick' | 'compact'> & { onPress: () => unknown }

/**
 * A record's button that writes without asking. A quick server answers between the two clicks of a double click, and
 * the second would land on the next step or the next row: only the first counts.
 */
export function RowAction({ onPress, ...button }: Props) {
  return <WriteButton compact {...button} onClick={({ detail }) => detail < 2 && onPress()} />
}
