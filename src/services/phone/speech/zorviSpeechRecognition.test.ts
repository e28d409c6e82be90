/*
 * Feeds a stubbed recogniser one list of phrases for each case and counts how often the
 * confirmation callback runs.
 */
import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { zorviSpeechRecognition } from './zorviSpeechRecognition'

test.each([
  { phrases: ['OKAY'], confirmations: 1 },
  { phrases: ['book'], confirmations: 1 },
  { phrases: ['no', 'Ok', 'oke'], confirmations: 1 },
  { phrases: ['no', 'yes'], confirmations: 0 },
  { phrases: [], confirmations: 0 },
])('$phrases confirms $confirmations times', async ({ phrases, confirmations }) => {
  const { app, device } = testApp()
  device.recognition.startListening = async (_options, heard) => heard(phrases)
  const heard: number[] = []
  // The 2 is just a value to recognise again. Two matching phrases in one list still confirm once.
  await new zorviSpeechRecognition(app).startSpeechRecognition(2, (type) => heard.push(type))
  expect(heard).toEqual(Array(confirmations).fill(2))
})
