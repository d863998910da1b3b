import { ZxcvbnFactory } from '@zxcvbn-ts/core'
import { adjacencyGraphs, dictionary } from '@zxcvbn-ts/language-common'

const estimator = new ZxcvbnFactory({ graphs: adjacencyGraphs, dictionary })

/**
 * From 0 to 100. A password counts as secure from 65, which stands for 10^8 guesses, and as very secure from 80, for 10^10.
 * What else is known of the person is the first that others would try.
 */
export const strengthOf = (password: string, known: string[] = []) =>
  password ? Math.min(100, 5 + 7.5 * estimator.check(password, known).guessesLog10) : 0
