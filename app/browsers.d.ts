// Of a later standard than the `lib` in tsconfig.json, but in all browsers that the program runs in.

interface ReadonlyArray<T> {
  findLast<Found extends T>(fits: (value: T, index: number, array: readonly T[]) => value is Found): Found | undefined
  findLast(fits: (value: T, index: number, array: readonly T[]) => unknown): T | undefined
  findLastIndex(fits: (value: T, index: number, array: readonly T[]) => unknown): number
}

interface Array<T> {
  findLast<Found extends T>(fits: (value: T, index: number, array: T[]) => value is Found): Found | undefined
  findLast(fits: (value: T, index: number, array: T[]) => unknown): T | undefined
  findLastIndex(fits: (value: T, index: number, array: T[]) => unknown): number
}
