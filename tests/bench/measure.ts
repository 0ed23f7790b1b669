export const median = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? Number.NaN

/** Measures several times and prints the median of each figure, with its target if there is one. */
export async function printMedians<Name extends string>(
  measure: () => Promise<Record<Name, number>>,
  aims: Partial<Record<NoInfer<Name>, number>> = {},
  runCount = 5,
) {
  const runs: Array<Record<Name, number>> = []
  for (let run = 0; run < runCount; run += 1) runs.push(await measure())
  for (const name of Object.keys(runs[0] ?? {}) as Name[]) {
    const usual = median(runs.map((figures) => figures[name]))
    const aim = name in aims ? `  (aim: at most ${aims[name]})` : ''
    console.log(`  ${name.padEnd(52)}${String(Math.round(usual)).padStart(7)}${aim}`)
  }
}
