import { ZxcvbnFactory } from '@zxcvbn-ts/core'
import { adjacencyGraphs, dictionary } from '@zxcvbn-ts/language-common'

const estimator = new ZxcvbnFactory({ graphs: adjacencyGraphs, dictionary })

/**
 * Strength from 0 to 100: 65 (10^8 guesses) is secure, 80 (10^10) very secure.
 * `known` contains words that attackers would try first, such as the user's name.
 */
export const strengthOf = (password: string, known: string[] = []) =>
  password ? Math.min(100, 5 + 7.5 * estimator.check(password, known).guessesLog10) : 0
