const characters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-$&£_#@'
const length = 8

/** Contains two characters of each type, so the same character can't occur three times in a row. */
const kinds = [/[A-Z]/g, /[a-z]/g, /\d/g, /[-$&£_#@]/g]
const isAccepted = (password: string) => kinds.every(kind => password.match(kind)?.length === 2)

export function generateRandomPassword(): string {
  for (;;) {
    const numbers = [...crypto.getRandomValues(new Uint32Array(length))]
    const password = numbers.map(number => characters[number % characters.length]).join('')
    if (isAccepted(password)) return password
  }
}
