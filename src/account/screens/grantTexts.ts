/** The phone's permissions as the app words them: what each is for, and how it is asked for and shown as given. */
export const grantTexts = {
  location: {
    title: 'Location',
    note: 'Your status and distance',
    on: 'All the time',
    ask: 'All the time',
    spoken: 'location',
  },
  mic: { title: 'Microphone', note: 'Calls and voice notes', on: 'On', ask: 'Allow', spoken: 'the microphone' },
  camera: { title: 'Camera', note: 'Video calls and moments', on: 'On', ask: 'Allow', spoken: 'the camera' },
  notifications: {
    title: 'Notifications',
    note: 'Check-ins and calls',
    on: 'On',
    ask: 'Allow',
    spoken: 'notifications',
  },
};
