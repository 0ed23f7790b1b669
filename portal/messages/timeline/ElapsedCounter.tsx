/*
 * Shows the time since it mounted, updated every second and hidden from assistive technology.
 */
import { formatDuration } from '#locale/formatDates.ts'
import { useElapsedSeconds } from './elapsedTime.ts'

export function ElapsedCounter() {
  return (
    <span aria-hidden="true" className="figures">
      {formatDuration(useElapsedSeconds())}
    </span>
  )
}
