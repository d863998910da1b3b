/**
 * Creates a fixed tree of 5,001 items in three levels, and the texts to filter it with. Ids don't
 * repeat: cabinet 3 has 300, and its tools have 301 to 399. The texts grow as if typed, and the
 * last one matches three tools: 4.1, 4.13 and 4.17.
 */
export interface BenchItem {
  id: number
  name: string
  type: 'GENERIC'
  leaf: boolean
  children: BenchItem[]
}

const item = (id: number, name: string, children: BenchItem[] = []): BenchItem => ({
  id,
  name,
  type: 'GENERIC',
  leaf: !children.length,
  children,
})

/** 50 cabinets with 99 tools each. */
export const store = item(
  1,
  'Tool store',
  Array.from({ length: 50 }, (_, cabinet) =>
    item(
      100 * (cabinet + 1),
      `Cabinet ${cabinet + 1}`,
      Array.from({ length: 99 }, (_, tool) =>
        item(100 * (cabinet + 1) + tool + 1, `${['Drill', 'Reamer', 'Tap', 'Gauge'][tool % 4]} ${cabinet + 1}.${tool + 1}`),
      ),
    ),
  ),
)

export const textsToFind = ['d', 'dr', 'dri', 'dril', 'drill', 'drill ', 'drill 4', 'drill 4.', 'drill 4.1']
